/**
 * Thrown by handlers to reject a request. The app shows the message to the user. `code` is a field of the response
 * body; the HTTP status is 200 even for errors.
 */
export class ApiError extends Error {
  constructor(
    message: string,
    readonly code = 500,
  ) {
    super(message)
  }
}

/** Error codes on which the app signs the user out and opens the sign-in page. */
export const INVALID_TOKEN = 10020
export const SIGN_IN_REQUIRED = 10021
