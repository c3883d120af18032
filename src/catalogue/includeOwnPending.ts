/** Adds the user's own entries under review to a list of records, versions or artists. */
export const INCLUDE_OWN_PENDING = { isFailed: 1 } as const
