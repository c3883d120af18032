import type { Id } from '@/types/account'

/** Whether an entry is a version. Albums have the `pid` 0, which some responses contain as text. */
export const isVersion = ({ pid }: { pid?: Id }) => Number(pid) > 0

export const recordRoute = (record: { pid?: Id }) =>
  isVersion(record) ? 'library/version/index' : 'library/detail/index'
