import { msgConfirm } from '@/kit/dialogs'
import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { fabulous_delMsg } from '@/types/endpoints'

/** Asks the user first; `then` runs once the notice is gone. */
export const clearNotice = (id: number, then: () => void) =>
  msgConfirm('确认清除提醒？', async () => {
    const { ok } = await callAloud('POST', fabulous_delMsg, { id })
    if (!ok) return
    msg('清除成功')
    then()
  })
