import type { World } from '../world'

/** Range of user ids to choose from. */
const FIRST_ID = 302
const LAST_ID = 345

/**
 * Returns the ids of sample users who can't sign in, so the server can cut prices and join teams on their behalf. The
 * same seed always selects the same users.
 */
export function simulatedUsers({ accounts }: Pick<World, 'accounts'>, seed: number, count: number): number[] {
  const candidates = Array.from({ length: LAST_ID - FIRST_ID + 1 }, (_, index) => FIRST_ID + index)
  const userIds = candidates.filter((id) => {
    const account = accounts.byId(id)
    return account && !account.mobile && !account.unionid
  })
  const start = (seed * 7) % userIds.length
  return [...userIds.slice(start), ...userIds.slice(0, start)].slice(0, count)
}
