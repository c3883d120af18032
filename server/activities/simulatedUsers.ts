import type { World } from '../world'

const FIRST_ID = 302
const LAST_ID = 345

/** Sample users without sign-in data. The server makes them cut prices and join teams. */
export function simulatedUsers({ accounts }: Pick<World, 'accounts'>, seed: number, count: number): number[] {
  const candidates = Array.from({ length: LAST_ID - FIRST_ID + 1 }, (_, index) => FIRST_ID + index)
  const simulated = candidates.filter((id) => {
    const account = accounts.byId(id)
    return account && !account.mobile && !account.unionid
  })
  const start = (seed * 7) % simulated.length
  return [...simulated.slice(start), ...simulated.slice(0, start)].slice(0, count)
}
