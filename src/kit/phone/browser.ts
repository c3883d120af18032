import { ShareChannel } from '@/types/payment'
import { withReleaseCheck } from '../appFiles'
import { showConfirm, showActionSheet, showAlert } from '../dialogs'
import { msg } from '../toasts'
import { openPage } from '../pages'
import { getStorage, setStorage } from '../storage'
import { browserMessaging } from './browserMessaging'
import { checkRelease, onUpdateReady } from './browserRelease'
import { scanCode } from './codeScanner'
import { choosePlace } from './placePicker'
import type { MapService, PaymentSheet, PhoneServices, Position, WeChatIdentity } from './shell'

const launchParameters = new URLSearchParams(location.search)

function platform() {
  const requested = launchParameters.get('platform')
  if (requested === 'android' || requested === 'ios') return requested
  if (/android/i.test(navigator.userAgent)) return 'android'
  return /iphone|ipad|ipod/i.test(navigator.userAgent) ? 'ios' : 'other'
}

function getPosition(): Promise<Position | undefined> {
  return new Promise((resolve) => {
    if (!navigator.geolocation) return resolve(undefined)
    navigator.geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude } }) => resolve({ latitude, longitude }),
      () => resolve(undefined),
      { timeout: 8000, maximumAge: 60_000 },
    )
    // The browser's own timeout doesn't run while its permission prompt is open.
    setTimeout(() => resolve(undefined), 10_000)
  })
}

/** Set for a second after the file picker opens: a second tap would open it again after it has closed. */
let isPickerOpening = false
function chooseFiles(accept: string, maxCount: number): Promise<File[]> {
  if (isPickerOpening) return Promise.resolve([])
  isPickerOpening = true
  const unlockTimer = setTimeout(() => (isPickerOpening = false), 1000)
  const field = { type: 'file', accept, multiple: maxCount > 1, hidden: true }
  const input = Object.assign(document.createElement('input'), field)
  // iPhones discard an input outside the document while the file picker is open, and with it the user's selection.
  document.body.append(input)
  return new Promise<File[]>((resolve) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])].slice(0, maxCount)))
    input.addEventListener('cancel', () => resolve([]))
    input.click()
  }).finally(() => {
    input.remove()
    clearTimeout(unlockTimer)
    isPickerOpening = false
  })
}

/** Loaded with the first request, as the first screen doesn't need it. */
const loadMap = async () => (await import('./browserMap')).browserMap
const createMapService = (): MapService => ({
  reverseGeocoder: async (position) => (await loadMap()).reverseGeocoder(position),
  geocoder: async (address) => (await loadMap()).geocoder(address),
  calculateDistance: async (from, to, mode) => (await loadMap()).calculateDistance(from, to, mode),
})

const openBrowser = (address: string) => void window.open(address, '_blank', 'noopener')

async function copy(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}

/** Saves a picture to the album. On iPhones only the share sheet can do that, as downloads are saved as files. */
async function savePicture(path: string): Promise<boolean | undefined> {
  if (platform() === 'ios' && 'canShare' in navigator) {
    const picture = await (await fetch(path)).blob()
    const files = [new File([picture], `varnolo.${picture.type.split('/')[1]}`, { type: picture.type })]
    const refusal = await navigator.share({ files }).catch((error: Error) => error)
    return refusal && refusal.name !== 'AbortError' ? false : undefined
  }
  Object.assign(document.createElement('a'), { href: path, download: '' }).click()
  return true
}

/**
 * Shares a link to the page. The browser's share sheet doesn't report the channel that the user selects, so this uses
 * the title for chats, the most common one.
 */
const share: PhoneServices['share'] = async (cardFor, chosenChannel = ShareChannel.chat) => {
  const { title, program } = cardFor(chosenChannel)
  const url = `${location.origin}${location.pathname}#${program.path}`
  if (navigator.share) return navigator.share({ title, url }).catch(() => {})
  if (await copy(url)) msg('链接已复制')
  else void showAlert(url)
}

/** Test accounts for the three possible outcomes of a sign-in. */
const weChatAccounts = [
  { name: '已绑定手机号的账号', kind: 'bound' },
  { name: '首次登录的新账号', kind: 'new' },
  { name: '临时账号', kind: 'temporary' },
]
async function signInWithWeChat(): Promise<WeChatIdentity | undefined> {
  const choice = await showActionSheet(
    '选择测试用的微信账号',
    weChatAccounts.map(({ name }) => name),
  )
  const account = weChatAccounts[choice ?? -1]
  if (!account) return undefined
  // A new account isn't new any more after it has bound a phone number, so each sign-in gets another one.
  const accountName = account.kind === 'bound' ? account.kind : `${account.kind}-${Date.now()}`
  return { access_token: `wechat-${accountName}`, openid: `open-${accountName}`, unionid: `union-${accountName}` }
}

/** Simulated payment sheet. The stand-in server identifies the payment by `package` and marks it as paid or closed. */
async function payInSheet(sheet: PaymentSheet) {
  const hasPaid = await showConfirm({ title: '微信支付', content: '这是模拟的支付窗口', confirmText: '支付' })
  const response = await fetch('/partner/payment-sheet', {
    method: 'POST',
    body: new URLSearchParams({ package: sheet.package ?? '', paid: String(hasPaid) }),
  }).catch(() => undefined)
  // A missing response doesn't mean that the payment has failed.
  return hasPaid && response?.ok !== false
}

export const browserPhone: PhoneServices = {
  platform,
  launchScene: () => Number(launchParameters.get('scene') ?? 1001),
  pushClientId: () => new Promise(() => {}),
  onUpdateReady,
  checkUpgrade: () => {},
  checkRelease,
  checkPermission: async () => true,
  requestPermission: async () => 1,
  openPermissionSettings: () => {},
  areNotificationsOn: async () => getStorage('isSilent') !== true,
  switchNotifications: (on) => setStorage('isSilent', !on),
  getPosition,
  createMapService,
  choosePlace,
  openLocationSettings: async () => false,
  scanCode,
  choosePictures: (most) => chooseFiles('image/*', most),
  // Browsers can't limit the length of a recording.
  chooseVideo: async () => (await chooseFiles('video/*', 1))[0],
  uploadVideo: async (upload) => (await withReleaseCheck(import('./videoUploader'))).uploadVideo(upload),
  savePicture,
  dial: (number) => void (location.href = `tel:${number}`),
  openBrowser,
  openDocument: openBrowser,
  copy,
  share,
  createMessagingClient: browserMessaging,
  hasWeChat: () => true,
  signInWithWeChat,
  // The pages of the companion mini program are routes of this app.
  openMiniProgram: async ({ path }) => openPage(path),
  fetchPayerId: async () => 'open-browser',
  payInSheet,
  subscribeMessages: async () => {},
}
