import { reactive, type Ref } from 'vue'
import type { Outcome } from '@/kit/http'
import type { Pager } from '@/kit/pager'
import { fulfil } from './fulfil'

export type OpenList<Row> = Pick<Pager<Row>, 'pageList' | 'refresh' | 'remove'> & { shown: Readonly<Ref<unknown>> }

/**
 * Takes rows out of a list. After a lost answer the list says first what is there: the row may be out already, and some
 * requests would put it back when they are sent again. The page loads the list by `load` each time it shows, as rows may have
 * been taken out elsewhere. Several rows may be tapped in a row: they go one after the other.
 */
export function useTakeOut<Row extends { id: unknown }>({ pageList, shown, refresh, remove }: OpenList<Row>) {
  let isListKnown = true
  async function load() {
    isListKnown = await refresh()
  }
  const find = (id: Row['id']) => pageList.value.find((it) => it.id === id)

  async function takeOutNow(id: Row['id'], send: (row: Row) => Promise<Outcome<unknown>>, done?: () => void) {
    const row = find(id)
    if (!row) return
    const list = shown.value
    async function isOut() {
      await load()
      // Another tab, chosen meanwhile, has never held the row.
      return isListKnown && shown.value === list ? !find(id) : undefined
    }
    if (!(await fulfil(() => send(row), isOut, isListKnown))) return
    remove((it) => it.id === id)
    done?.()
  }

  const leaving = reactive(new Set<unknown>())
  let last = Promise.resolve()
  /** `done` runs when the row is known to be out. */
  function takeOut({ id }: Row, send: (row: Row) => Promise<Outcome<unknown>>, done?: () => void): Promise<void> {
    if (leaving.has(id)) return last
    leaving.add(id)
    last = last.then(() => takeOutNow(id, send, done)).finally(() => leaving.delete(id))
    return last
  }
  /** For the button of a row on its way out. */
  const isLeaving = ({ id }: Row) => leaving.has(id)

  return { load, takeOut, isLeaving }
}
