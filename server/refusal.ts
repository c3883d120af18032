/** Ends a request with a message for the user. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}
/** The codes on which the app forgets its user and asks for a new sign-in. */
export const UNKNOWN_TOKEN = 10020
export const NEEDS_USER = 10021
