import type { World } from '../world'

const FIRST = 302
const LAST = 345

/** Sample users without sign-in data. The server makes them cut prices and join teams. */
export function strangers({ accounts }: Pick<World, 'accounts'>, seed: number, count: number): number[] {
  const all = Array.from({ length: LAST - FIRST + 1 }, (_, index) => FIRST + index)
  const unplayed = all.filter((id) => {
    const account = accounts.byId(id)
    return account && !account.mobile && !account.unionid
  })
  const start = (seed * 7) % unplayed.length
  return [...unplayed.slice(start), ...unplayed.slice(0, start)].slice(0, count)
}
