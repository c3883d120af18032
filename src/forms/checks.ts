/** Returns the message of the first failed check, if any. Pass the checks in the order of the form's rows. */
export const firstErrorMessage = (...checks: [hasFailed: unknown, message: string][]): string | undefined =>
  checks.find(([hasFailed]) => hasFailed)?.[1]
