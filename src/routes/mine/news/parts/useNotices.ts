import { ask } from '@/kit/dialogs'
import { call, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { type PageForm, type Rows, usePager } from '@/kit/pager'
import { useTakeOut } from '@/sending/takeOut'
import { fabulous_delMsg } from '@/types/endpoints'

/** A list of notices that the user can clear one by one; `cleared` hears of it. */
export function useNotices<Notice extends { id: number }>(
  load: (form: PageForm) => Promise<Outcome<Rows<Notice>>>,
  cleared: () => void,
) {
  const pager = usePager<Notice>(10, load)
  const { pageList, state, isEmpty, reload, more } = pager
  const { takeOut } = useTakeOut(pager)

  const discard = ({ id }: Notice) => call('POST', fabulous_delMsg, { id }, true)
  async function clear(notice: Notice) {
    if (!(await ask({ content: '确认清除提醒？' }))) return
    await takeOut(notice, discard, () => {
      msg('清除成功')
      cleared()
    })
  }

  void reload()
  return { pageList, state, isEmpty, more, clear }
}
