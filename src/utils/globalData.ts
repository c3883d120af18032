import { InitUpdateManager } from '@/kit/launch'
import { openPage, reLaunchTo, redirectTab, switchTab } from '@/kit/pages'
import { getCheckSessoin } from './miniProgram'

/** What the app object offers to every page, under the names that its pages know. */
export const globalData = {
  openPage,
  navigateTo: openPage,
  redirectTab,
  switchTab,
  reLaunchTo,
  InitUpdateManager,
  getCheckSessoin,
  /** Nothing sets it: the room below a page's last row comes from the safe area. */
  isIPhoneX: false,
}
