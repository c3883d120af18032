/** What pages ask of the phone itself: which system it runs, its permissions, its album, where it is. */
import { ask, inform } from '@/kit/dialogs'
import { msg } from '@/kit/notices'
import { phone } from '@/kit/phone/services'
import type { ChosenPlace, Position } from '@/kit/phone/shell'
import { isOn } from './config'

export const isIosSys = () => phone.platform() === 'ios'

/** Whether features may show that wait for the app's approval on iOS. */
export const isPass = () => !isIosSys() || isOn('iosPassed')

/** What a permission is needed for. The phone tells the user before it asks. */
export const PermissionPurpose = { pictures: 3, videos: 6, call: 7, place: 8 } as const
export type PermissionPurpose = (typeof PermissionPurpose)[keyof typeof PermissionPurpose]

const permissions: Record<PermissionPurpose, string> = {
  3: 'android.permission.WRITE_EXTERNAL_STORAGE',
  6: 'android.permission.WRITE_EXTERNAL_STORAGE',
  7: 'android.permission.CALL_PHONE',
  8: 'android.permission.ACCESS_COARSE_LOCATION',
}

/** Pages ask this before they open a picker or the dialler, and do nothing further when it is refused. */
export const checkAndroidAppPermission = (purpose: PermissionPurpose) =>
  phone.checkPermission(permissions[purpose], purpose)

/** The phone needs a moment after its settings before it knows of the new right. */
const AFTER_SETTINGS = 1000

/** Lets the user choose a place on the map. Where that needs a right which is missing, it asks for it and goes on. */
export async function choosePlace(): Promise<ChosenPlace | undefined> {
  if (!(await checkAndroidAppPermission(PermissionPurpose.place))) return undefined
  const place = await phone.choosePlace()
  if (place !== 'not-allowed') return place
  const content = '需要获取您的地理位置，请确认授权，否则地图功能将无法使用'
  if (!(await ask({ title: '是否授权当前位置', content })) || !(await phone.allowPosition())) return undefined
  await new Promise((resolve) => setTimeout(resolve, AFTER_SETTINGS))
  const found = await phone.choosePlace()
  return found === 'not-allowed' ? undefined : found
}

/** Calls a number, which shops and couriers may lack. */
export async function dial(number?: string) {
  if (number && (await checkAndroidAppPermission(PermissionPurpose.call))) phone.dial(number)
}

export async function mayWriteToAlbum(): Promise<boolean> {
  const answer = await phone.requestPermission('android.permission.READ_EXTERNAL_STORAGE')
  // Refused for good: only the phone's settings can change that.
  if (answer !== 1 && answer !== 0) phone.openPermissionSettings()
  return answer === 1
}

/**
 * Saves a picture to the album; `then` runs only when that worked. Gives false when it has failed, and nothing when the user
 * didn't allow it or has been told the rest.
 */
export async function saveImage(path: string, then?: (saved: true) => void): Promise<boolean | undefined> {
  if (!phone.savePicture) void inform('当前微信版本过低，无法使用该功能，请升级到最新微信版本后重试。')
  else if (isIosSys() || (await mayWriteToAlbum())) return saveImageToPhotosAlbum(path, then)
  return undefined
}
/** The same without asking for the permission. */
export async function saveImageToPhotosAlbum(path: string, then?: (saved: true) => void): Promise<boolean | undefined> {
  const isSaved = await phone.savePicture?.(path)
  if (!isSaved) return isSaved
  msg('图片保存成功')
  then?.(true)
  return true
}

/** Where the phone is; nothing when it doesn't tell. */
export const positionNow = (): Promise<Position | undefined> => phone.position().catch(() => undefined)
/** Calls back once: with the phone's position, or with 1 when there is none to be had. */
export const getLocation = (onPosition: (position: Position | 1) => void) =>
  void positionNow().then((position) => onPosition(position ?? 1))
