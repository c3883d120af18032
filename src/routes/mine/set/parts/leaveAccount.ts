import { ask } from '@/kit/dialogs'
import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { isAppOver } from '@/kit/owner'
import { reLaunchTo, usePage } from '@/kit/pages'
import { tabs } from '@/kit/pageTable'
import { stayHere } from '@/kit/signIn'
import { forgetUser } from '@/kit/storage'
import { cancellation, logout } from '@/types/endpoints'

/** Signing out and ending the account. Neither the device nor a page of the app keeps anything of the user. */
export function useLeaveAccount() {
  const { leaveAfter } = usePage()

  const loginout = oneAtATime(async () => {
    if (!(await ask({ content: '确定退出登录吗' }))) return
    // When the server has ended the sign-in by itself, that is what the user wants: no reason to ask for a new one.
    stayHere()
    const answer = await callAloud('POST', logout)
    if (!answer.ok && answer.why !== 'signed-out') return
    forgetUser()
    await leaveAfter('退出成功')
    isAppOver.value = true
  })

  /** An answer got lost: the account may be gone. If so, the server doesn't know the user at the next try. */
  let mayBeGone = false
  const endAccount = oneAtATime(async () => {
    const content =
      '如果您不再使用此账号，可以将其注销。账号成功注销后，其下所有服务、数据及隐私信息将会被删除并将无法恢复。'
    if (!(await ask({ content, confirmText: '注销' }))) return
    if (mayBeGone) stayHere()
    const answer = await callAloud('POST', cancellation, {}, false)
    if (!answer.ok && !(mayBeGone && answer.why === 'signed-out')) {
      mayBeGone ||= answer.why === 'no-answer'
      return
    }
    msg('账号已注销')
    forgetUser()
    setTimeout(() => reLaunchTo(tabs[0].route), 500)
    // The message is read before the app starts anew.
    setTimeout(() => (isAppOver.value = true), 2000)
  })

  return { loginout, cancellation: endAccount }
}
