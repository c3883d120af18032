import { showConfirm } from '@/kit/dialogs'
import { callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { isRestarting } from '@/kit/owner'
import { reLaunchTo, usePage } from '@/kit/pages'
import { tabs } from '@/kit/pageTable'
import { suppressSignInPage } from '@/kit/signIn'
import { removeUserData } from '@/kit/storage'
import { cancellation, logout } from '@/types/endpoints'

/** Signing out and deleting the account. Both remove all user data from the device and from the running app. */
export function useLeaveAccount() {
  const { leaveAfter } = usePage()

  const loginout = oneAtATime(async () => {
    if (!(await showConfirm({ content: '确定退出登录吗' }))) return
    // If the server has already ended the session, don't redirect to the sign-in page.
    suppressSignInPage()
    const response = await callOrNotify('POST', logout)
    if (!response.ok && response.reason !== 'signed-out') return
    removeUserData()
    await leaveAfter('退出成功')
    isRestarting.value = true
  })

  /** Whether an earlier deletion request got no response. If it was successful, the next one fails as `signed-out`. */
  let mayBeDeleted = false
  const deleteAccount = oneAtATime(async () => {
    const content =
      '如果您不再使用此账号，可以将其注销。账号成功注销后，其下所有服务、数据及隐私信息将会被删除并将无法恢复。'
    if (!(await showConfirm({ content, confirmText: '注销' }))) return
    if (mayBeDeleted) suppressSignInPage()
    const response = await callOrNotify('POST', cancellation, {}, { showLoading: false })
    if (!response.ok && !(mayBeDeleted && response.reason === 'signed-out')) {
      mayBeDeleted ||= response.reason === 'no-response'
      return
    }
    msg('账号已注销')
    removeUserData()
    setTimeout(() => reLaunchTo(tabs[0].route), 500)
    // Leaves time to read the message before the app restarts.
    setTimeout(() => (isRestarting.value = true), 2000)
  })

  return { loginout, cancellation: deleteAccount }
}
