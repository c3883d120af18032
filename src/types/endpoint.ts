/** The fields of a request whose endpoint doesn't name them. */
export type Fields = Record<string, unknown>

/**
 * A server path together with the type of its answer and of the fields that go there. Pages and the stand-in server import
 * the same constant, so the two can't drift apart, and a misspelt field fails the type check instead of getting lost.
 * What is sent is written as a `type`: an `interface` doesn't pass for `Fields`.
 */
export type Endpoint<Answer, Sent extends object = Fields> = string & { readonly answer?: Answer; readonly sent?: Sent }

/** The path of one thing among those under an endpoint, which ends with "/". */
export const endpointOf = <Answer, Sent extends object>(path: Endpoint<Answer, Sent>, id: string | number) =>
  `${path}${id}` as Endpoint<Answer, Sent>
