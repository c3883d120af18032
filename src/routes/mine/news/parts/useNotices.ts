import { msgConfirm } from '@/kit/dialogs'
import { callAloud, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { type PageForm, type Rows, usePager } from '@/kit/pager'
import { fabulous_delMsg } from '@/types/endpoints'

/** A list of notices that the user can clear one by one; `cleared` hears of it. */
export function useNotices<Notice extends { id: number }>(
  load: (form: PageForm) => Promise<Outcome<Rows<Notice>>>,
  cleared: () => void,
) {
  const { pageList, state, isEmpty, reload, more, remove } = usePager<Notice>(10, load)

  const clear = ({ id }: Notice) =>
    msgConfirm('确认清除提醒？', async () => {
      const { ok } = await callAloud('POST', fabulous_delMsg, { id })
      if (!ok) return
      msg('清除成功')
      remove((it) => it.id === id)
      cleared()
    })

  void reload()
  return { pageList, state, isEmpty, more, clear }
}
