/**
 * A server path together with the type of its answer. Pages and the stand-in server import the same constant,
 * so the two can't drift apart.
 */
export type Endpoint<Answer> = string & { readonly answer?: Answer }
