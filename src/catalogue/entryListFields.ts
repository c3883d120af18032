/** Fixed field that the server expects in most requests for lists of records, versions and artists. */
export const ENTRY_LIST_FIELDS = { isFailed: 1 } as const
