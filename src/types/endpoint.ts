/** Request fields of endpoints that don't declare them. */
export type UntypedFields = Record<string, unknown>

/**
 * Path of an endpoint, typed with the data of its response and with its request fields. Pages and the stand-in server
 * import the same constants, so type checking catches mismatches and misspelt fields. Declare request fields as a
 * `type`: an `interface` isn't assignable to `UntypedFields`.
 */
export type Endpoint<Data, RequestFields extends object = UntypedFields> = string & {
  readonly response?: Data
  readonly request?: RequestFields
}

/** Appends an id to an endpoint whose path ends with "/". */
export const endpointWithId = <Data, RequestFields extends object>(
  path: Endpoint<Data, RequestFields>,
  id: string | number,
) => `${path}${id}` as Endpoint<Data, RequestFields>
