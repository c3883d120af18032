import type { Outcome } from './http'
import { oneAtATime } from './oneAtATime'
import type { Pager } from './pager'

/**
 * Takes rows out of a list whose request would put them back when it is sent again. So after a lost answer the list says
 * first what is there. The page loads the list by `load` each time it shows, as rows may have been taken out elsewhere.
 */
export function useTakeOut<Row extends { id: unknown }>(
  { pageList, refresh, remove }: Pick<Pager<Row>, 'pageList' | 'refresh' | 'remove'>,
  send: (row: Row) => Promise<Outcome<unknown>>,
  done: () => void = () => {},
) {
  let isListKnown = true
  async function load() {
    isListKnown = await refresh()
  }

  const takeOut = oneAtATime(async ({ id }: Row) => {
    if (!isListKnown) await load()
    const row = pageList.value.find((it) => it.id === id)
    if (!isListKnown || !row) return
    if ((await send(row)).ok) {
      remove((it) => it.id === id)
      return done()
    }
    isListKnown = false
    await load()
  })
  return { load, takeOut }
}
