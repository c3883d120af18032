/** Browser implementation of the phone's services, for development and for the web app. */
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
import type { MapService, SignedPayment, PhoneServices, Position, WeChatIdentity } from './shell'

/** Parameters such as `?platform=ios`, to simulate another phone. */
const launchParameters = new URLSearchParams(location.search)

function platform() {
  const simulatedPlatform = launchParameters.get('platform')
  if (simulatedPlatform === 'android' || simulatedPlatform === 'ios') return simulatedPlatform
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

/** Set for at most one second. A second tap in this time would open the file picker again after it has closed. */
let isPickerOpening = false
function chooseFiles(accept: string, maxCount: number): Promise<File[]> {
  if (isPickerOpening) return Promise.resolve([])
  isPickerOpening = true
  const unlockTimer = setTimeout(() => (isPickerOpening = false), 1000)
  const properties = { type: 'file', accept, multiple: maxCount > 1, hidden: true }
  const input = Object.assign(document.createElement('input'), properties)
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

const loadMap = async () => (await import('./browserMap')).browserMap
const createMapService = (): MapService => ({
  reverseGeocoder: async (position) => (await loadMap()).reverseGeocoder(position),
  geocoder: async (address) => (await loadMap()).geocoder(address),
  calculateDistance: async (from, to, mode) => (await loadMap()).calculateDistance(from, to, mode),
})

const openBrowser = (url: string) => void window.open(url, '_blank', 'noopener')

async function copy(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
    return true
  } catch {
    return false
  }
}

/** Offers to save a picture in the share sheet. Resolves to false if that fails. */
async function savePictureInShareSheet(url: string): Promise<false | undefined> {
  const picture = await (await fetch(url)).blob()
  const files = [new File([picture], `varnolo.${picture.type.split('/')[1]}`, { type: picture.type })]
  const error = await navigator.share({ files }).catch((reason: Error) => reason)
  const hasUserCancelled = error?.name === 'AbortError'
  return error && !hasUserCancelled ? false : undefined
}
async function savePicture(url: string): Promise<boolean | undefined> {
  // iPhones save downloads as files rather than in the album.
  if (platform() === 'ios' && 'canShare' in navigator) return savePictureInShareSheet(url)
  Object.assign(document.createElement('a'), { href: url, download: '' }).click()
  return true
}

/** Shares a link. Without `chosenChannel`, uses the title for chats: browsers don't report the selected channel. */
const share: PhoneServices['share'] = async (createCard, chosenChannel = ShareChannel.chat) => {
  const { title, program } = createCard(chosenChannel)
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
  // New and temporary accounts change when the user binds a phone number, so each sign-in creates another one.
  const accountName = account.kind === 'bound' ? account.kind : `${account.kind}-${Date.now()}`
  return { access_token: `wechat-${accountName}`, openid: `open-${accountName}`, unionid: `union-${accountName}` }
}

/** Shows a simulated payment sheet, and informs the stand-in server whether the user has paid. */
async function payInSheet(payment: SignedPayment) {
  const hasPaid = await showConfirm({ title: '微信支付', content: '这是模拟的支付窗口', confirmText: '支付' })
  const response = await fetch('/partner/payment-sheet', {
    method: 'POST',
    body: new URLSearchParams({ package: payment.package ?? '', paid: String(hasPaid) }),
  }).catch(() => undefined)
  // Without a response, the payment may have succeeded.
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
  switchNotifications: (areWanted) => setStorage('isSilent', !areWanted),
  getPosition,
  createMapService,
  choosePlace,
  openLocationSettings: async () => false,
  scanCode,
  choosePictures: (maxCount) => chooseFiles('image/*', maxCount),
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
  fetchOpenId: async () => 'open-browser',
  payInSheet,
  subscribeMessages: async () => {},
}
