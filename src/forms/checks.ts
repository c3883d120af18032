/** Returns the message of the first failed check. Checks are listed in the order of the form's rows. */
export const firstErrorMessage = (...checks: [isWrong: unknown, text: string][]): string | undefined =>
  checks.find(([isWrong]) => isWrong)?.[1]
