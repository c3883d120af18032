import { reactive, type Ref } from 'vue'
import type { Outcome } from '@/kit/http'
import type { Pager } from '@/kit/pager'
import { sendAndVerify } from './sendAndVerify'

export type ReloadableList<Row> = Pick<Pager<Row>, 'pageList' | 'refresh' | 'removeRows'> & {
  /** Query, such as the selected tab, for which `pageList` was loaded. */
  shownQuery: Readonly<Ref<unknown>>
}

/**
 * Removes rows from a list. After a dropped response the list is reloaded before anything is sent again: the row may be
 * gone already, and some endpoints would restore it if the request were repeated. If the user removes several rows in
 * succession, their requests are sent one after the other. Pages whose rows can also be removed elsewhere call
 * `reloadList` each time they become active.
 */
export function useRowRemoval<Row extends { id: unknown }>({
  pageList,
  shownQuery,
  refresh,
  removeRows,
}: ReloadableList<Row>) {
  let isListUpToDate = true
  async function reloadList() {
    isListUpToDate = await refresh()
  }
  const findRow = (id: Row['id']) => pageList.value.find((it) => it.id === id)

  async function sendRemoval(id: Row['id'], send: (row: Row) => Promise<Outcome<unknown>>, onRemoved?: () => void) {
    const row = findRow(id)
    if (!row) return
    const queryBefore = shownQuery.value
    async function isRemoved() {
      await reloadList()
      // If the user has selected another tab, the loaded list doesn't show whether the row still exists.
      return isListUpToDate && shownQuery.value === queryBefore ? !findRow(id) : undefined
    }
    if (!(await sendAndVerify(() => send(row), isRemoved, isListUpToDate))) return
    removeRows((it) => it.id === id)
    onRemoved?.()
  }

  const removingIds = reactive(new Set<unknown>())
  let previousRemoval = Promise.resolve()
  function removeRow(
    { id }: Row,
    send: (row: Row) => Promise<Outcome<unknown>>,
    onRemoved?: () => void,
  ): Promise<void> {
    if (removingIds.has(id)) return previousRemoval
    removingIds.add(id)
    previousRemoval = previousRemoval.then(() => sendRemoval(id, send, onRemoved)).finally(() => removingIds.delete(id))
    return previousRemoval
  }
  const isRemoving = ({ id }: Row) => removingIds.has(id)

  return { reloadList, removeRow, isRemoving }
}
