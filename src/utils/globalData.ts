import { InitUpdateManager } from '@/kit/launch'
import { openPage, reLaunchTo, redirectTab, switchTab } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { SessionKeys } from '@/kit/phone/shell'

/** What the app object offers to every page, under the names that its pages know. */
export const globalData = {
  openPage,
  navigateTo: openPage,
  redirectTab,
  switchTab,
  reLaunchTo,
  InitUpdateManager,
  /** Gives the keys of the messaging platform's sign-in. */
  getCheckSessoin: (onKeys: (keys: SessionKeys) => void) => void phone.miniProgram?.session().then(onKeys, () => {}),
  /** Nothing sets it: the room below a page's last row comes from the safe area. */
  isIPhoneX: false,
}
