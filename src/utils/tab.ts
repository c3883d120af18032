import { isSecondTenant, publicSettings } from '@/kit/settings'

const FOLDER = '/static/pages/images/'

type Click = 'goHome' | 'goLibrary' | 'goInteractive' | 'goMall' | 'goUser'

const entry = (text: string, channel: string, click: Click, index: number, show = true) => ({
  text,
  iconPath: `${FOLDER}${channel}.png`,
  selectedIconPath: `${FOLDER}${publicSettings.iconSrc}${channel}_h.png`,
  channel,
  click,
  /** Sort order. */
  index,
  show,
})

/** Entries of the bottom bar on pages without the app's tab bar, which is defined by `tabs` in kit/pageTable. */
export const tab = [
  entry('首页', 'home', 'goHome', isSecondTenant ? 3 : 1),
  entry('唱片库', 'library', 'goLibrary', 2),
  entry('互动专区', 'interactive', 'goInteractive', 3, !isSecondTenant),
  entry('商城', 'mall', 'goMall', 5),
  entry('我的', 'user', 'goUser', 6),
]
