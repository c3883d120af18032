import { isSecondTenant, publicSettings } from '@/kit/settings'

const ICON_FOLDER = '/static/pages/images/'

interface TabSettings {
  text: string
  /** Name of the tab and of its icons. */
  channel: string
  /** Identifies the tab when the user taps it. */
  click: 'goHome' | 'goLibrary' | 'goInteractive' | 'goMall' | 'goUser'
  /** Position in the bar: the lowest is on the left. */
  index: number
  show?: boolean
}

const createTab = ({ text, channel, click, index, show = true }: TabSettings) => ({
  text,
  iconPath: `${ICON_FOLDER}${channel}.png`,
  selectedIconPath: `${ICON_FOLDER}${publicSettings.iconSrc}${channel}_h.png`,
  channel,
  click,
  index,
  show,
})

/** Tabs of the bottom bar on pages that don't show the app's own tab bar (`tabs` in kit/pageTable). */
export const tab = [
  createTab({ text: '首页', channel: 'home', click: 'goHome', index: isSecondTenant ? 3 : 1 }),
  createTab({ text: '唱片库', channel: 'library', click: 'goLibrary', index: 2 }),
  createTab({ text: '互动专区', channel: 'interactive', click: 'goInteractive', index: 3, show: !isSecondTenant }),
  createTab({ text: '商城', channel: 'mall', click: 'goMall', index: 5 }),
  createTab({ text: '我的', channel: 'user', click: 'goUser', index: 6 }),
]
