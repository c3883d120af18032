import { reactive, type Ref } from 'vue'
import type { Outcome } from '@/kit/http'
import type { Pager } from '@/kit/pager'
import { sendAndVerify } from './sendAndVerify'

export type ReloadableList<Row> = Pick<Pager<Row>, 'pageList' | 'refresh' | 'removeRows'> & {
  shownQuery: Readonly<Ref<unknown>>
}

/**
 * Removes rows from a list. After a dropped response the list is reloaded before anything is sent again: the row may be
 * gone already, and some endpoints would restore it if the request were repeated. The page calls `load` each time it
 * becomes active, as rows may have been removed elsewhere. If the user taps several rows in succession, their requests
 * are sent one after the other.
 */
export function useRowRemoval<Row extends { id: unknown }>({
  pageList,
  shownQuery,
  refresh,
  removeRows,
}: ReloadableList<Row>) {
  let isListKnown = true
  async function reloadList() {
    isListKnown = await refresh()
  }
  const findRow = (id: Row['id']) => pageList.value.find((it) => it.id === id)

  async function sendRemoval(id: Row['id'], send: (row: Row) => Promise<Outcome<unknown>>, done?: () => void) {
    const row = findRow(id)
    if (!row) return
    const selectedList = shownQuery.value
    async function isRemoved() {
      await reloadList()
      // If the user has selected another tab, its list says nothing about the row.
      return isListKnown && shownQuery.value === selectedList ? !findRow(id) : undefined
    }
    if (!(await sendAndVerify(() => send(row), isRemoved, isListKnown))) return
    removeRows((it) => it.id === id)
    done?.()
  }

  const removingIds = reactive(new Set<unknown>())
  let lastRemoval = Promise.resolve()
  /** `done` runs when the row is known to be removed. */
  function removeRow({ id }: Row, send: (row: Row) => Promise<Outcome<unknown>>, done?: () => void): Promise<void> {
    if (removingIds.has(id)) return lastRemoval
    removingIds.add(id)
    lastRemoval = lastRemoval.then(() => sendRemoval(id, send, done)).finally(() => removingIds.delete(id))
    return lastRemoval
  }
  /** Whether the row is being removed, for the busy state of its button. */
  const isRemoving = ({ id }: Row) => removingIds.has(id)

  return { reloadList, removeRow, isRemoving }
}
