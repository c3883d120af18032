import { reactive } from 'vue'
import type { Outcome } from './http'
import type { Pager } from './pager'

/**
 * Takes rows out of a list whose request would put them back when it is sent again. So after a lost answer the list says
 * first what is there. The page loads the list by `load` each time it shows, as rows may have been taken out elsewhere.
 * Several rows may be tapped in a row: they go one after the other.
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

  async function takeOutNow(id: Row['id']) {
    if (!isListKnown) await load()
    const row = pageList.value.find((it) => it.id === id)
    if (!isListKnown || !row) return
    if ((await send(row)).ok) {
      remove((it) => it.id === id)
      return done()
    }
    isListKnown = false
    await load()
  }

  const leaving = reactive(new Set<unknown>())
  let last = Promise.resolve()
  function takeOut({ id }: Row): Promise<void> {
    if (leaving.has(id)) return last
    leaving.add(id)
    last = last.then(() => takeOutNow(id)).finally(() => leaving.delete(id))
    return last
  }
  /** For the button of a row on its way out. */
  const isLeaving = ({ id }: Row) => leaving.has(id)

  return { load, takeOut, isLeaving }
}
