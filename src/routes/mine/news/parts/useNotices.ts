import { showConfirm } from '@/kit/dialogs'
import { call, type Outcome } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { type PageForm, type Rows, usePager } from '@/kit/pager'
import { useRowRemoval } from '@/sending/rowRemoval'
import { fabulous_delMsg } from '@/types/endpoints'

/** List of notices that the user can clear one by one. */
export function useNotices<Notice extends { id: number }>(
  load: (pageFields: PageForm) => Promise<Outcome<Rows<Notice>>>,
  onClear: () => void,
) {
  const pager = usePager<Notice>(10, load)
  const { pageList, state, isEmpty, reload, loadMore } = pager
  const { removeRow } = useRowRemoval(pager)

  const requestClearing = ({ id }: Notice) => call('POST', fabulous_delMsg, { id }, { showLoading: true })
  async function clear(notice: Notice) {
    if (!(await showConfirm({ content: '确认清除提醒？' }))) return
    await removeRow(notice, requestClearing, () => {
      msg('清除成功')
      onClear()
    })
  }

  void reload()
  return { pageList, state, isEmpty, loadMore, clear }
}
