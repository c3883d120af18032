/** Request fields of endpoints that don't declare them. */
export type Fields = Record<string, unknown>

/**
 * Path of an endpoint, typed with its response and request fields. Pages and the stand-in server import the same
 * constants, so type checking catches mismatches and misspelt fields. Declare request fields as a `type`: an
 * `interface` isn't assignable to `Fields`.
 */
export type Endpoint<Answer, Sent extends object = Fields> = string & { readonly answer?: Answer; readonly sent?: Sent }

/** Appends an id to an endpoint whose path ends with "/". */
export const endpointOf = <Answer, Sent extends object>(path: Endpoint<Answer, Sent>, id: string | number) =>
  `${path}${id}` as Endpoint<Answer, Sent>
