import { InitUpdateManager } from '@/kit/launch'
import { openPage, reLaunchTo, redirectTab, switchTab } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { SessionKeys } from '@/kit/phone/shell'

/** Functions and values of the app object, for external callers. Code of the app imports them from kit/. */
export const globalData = {
  openPage,
  navigateTo: openPage,
  redirectTab,
  switchTab,
  reLaunchTo,
  InitUpdateManager,
  /** Calls back with the keys of the user's WeChat session; only in the companion mini program. */
  getCheckSessoin: (onKeys: (keys: SessionKeys) => void) =>
    void phone.miniProgram?.fetchSession().then(onKeys, () => {}),
  /** Always false: bottom spacing comes from the safe area insets. */
  isIPhoneX: false,
}
