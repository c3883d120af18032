import { InitUpdateManager } from '@/kit/launch'
import { openPage, reLaunchTo, redirectTab, switchTab } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { SessionKeys } from '@/kit/phone/shell'

/** Functions and values that the app object provides to all pages. */
export const globalData = {
  openPage,
  navigateTo: openPage,
  redirectTab,
  switchTab,
  reLaunchTo,
  InitUpdateManager,
  /** Calls back with the session keys of the messaging platform's sign-in. */
  getCheckSessoin: (onKeys: (keys: SessionKeys) => void) =>
    void phone.miniProgram?.fetchSession().then(onKeys, () => {}),
  /** Always false: bottom spacing comes from the safe area insets. */
  isIPhoneX: false,
}
