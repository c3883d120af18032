/** What a form asks for, in the order of its rows: the text of the first check that fails. */
export const firstProblem = (...checks: [isWrong: unknown, text: string][]): string | undefined =>
  checks.find(([isWrong]) => isWrong)?.[1]
