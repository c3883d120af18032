import { showConfirm, showAlert } from '@/kit/dialogs'
import { msg } from '@/kit/toasts'
import { phone } from '@/kit/phone/services'
import type { ChosenPlace, Position } from '@/kit/phone/shell'
import { isFlagOn } from './config'

export const isIosSys = () => phone.platform() === 'ios'

/** Whether to show the features that are hidden on iOS until the app store has approved the app. */
export const isPass = () => !isIosSys() || isFlagOn('iosPassed')

/** Purpose of a permission request. The phone shell explains it to the user before the system's prompt. */
export const PermissionPurpose = { pictures: 3, videos: 6, call: 7, place: 8 } as const
export type PermissionPurpose = (typeof PermissionPurpose)[keyof typeof PermissionPurpose]

const permissionNames: Record<PermissionPurpose, string> = {
  [PermissionPurpose.pictures]: 'android.permission.WRITE_EXTERNAL_STORAGE',
  [PermissionPurpose.videos]: 'android.permission.WRITE_EXTERNAL_STORAGE',
  [PermissionPurpose.call]: 'android.permission.CALL_PHONE',
  [PermissionPurpose.place]: 'android.permission.ACCESS_COARSE_LOCATION',
}

/**
 * Requests the permission for a purpose; resolves to true if granted. Call it before opening a picker or the dialler.
 */
export const checkAndroidAppPermission = (purpose: PermissionPurpose) =>
  phone.checkPermission(permissionNames[purpose], purpose)

/** Time until a permission granted in the system settings takes effect. */
const SETTINGS_DELAY_MS = 1000

/** Lets the user pick a place on the map. If the location permission is missing, requests it and tries again. */
export async function choosePlace(): Promise<ChosenPlace | undefined> {
  if (!(await checkAndroidAppPermission(PermissionPurpose.place))) return undefined
  const place = await phone.choosePlace()
  if (place !== 'not-allowed') return place
  const content = '需要获取您的地理位置，请确认授权，否则地图功能将无法使用'
  if (!(await showConfirm({ title: '是否授权当前位置', content })) || !(await phone.openLocationSettings()))
    return undefined
  await new Promise((resolve) => setTimeout(resolve, SETTINGS_DELAY_MS))
  const secondChoice = await phone.choosePlace()
  return secondChoice === 'not-allowed' ? undefined : secondChoice
}

/** Opens the dialler. Does nothing without a number, which some shops and couriers lack. */
export async function dial(number?: string) {
  if (number && (await checkAndroidAppPermission(PermissionPurpose.call))) phone.dial(number)
}

/** Resolves to true if the user grants access to the album. If it is permanently denied, opens the system settings. */
export async function requestAlbumPermission(): Promise<boolean> {
  const result = await phone.requestPermission('android.permission.READ_EXTERNAL_STORAGE')
  const isGranted = result === 1
  const canAskAgain = result === 0
  if (!isGranted && !canAskAgain) phone.openPermissionSettings()
  return isGranted
}

/**
 * Saves a picture to the album; on Android, requests the permission first. `then` runs only if the picture was saved.
 * Resolves to false if saving failed, and to undefined if the permission was denied or the user has already seen a
 * message.
 */
export async function saveImage(path: string, then?: (saved: true) => void): Promise<boolean | undefined> {
  if (!phone.savePicture) void showAlert('当前微信版本过低，无法使用该功能，请升级到最新微信版本后重试。')
  else if (isIosSys() || (await requestAlbumPermission())) return saveImageToPhotosAlbum(path, then)
  return undefined
}
/** Like `saveImage`, but doesn't request the permission. */
export async function saveImageToPhotosAlbum(path: string, then?: (saved: true) => void): Promise<boolean | undefined> {
  const isSaved = await phone.savePicture?.(path)
  if (!isSaved) return isSaved
  msg('图片保存成功')
  then?.(true)
  return true
}

export const getCurrentPosition = (): Promise<Position | undefined> => phone.getPosition().catch(() => undefined)
/** Calls back with the device's position, or with 1 if it isn't available. */
export const getLocation = (onPosition: (position: Position | 1) => void) =>
  void getCurrentPosition().then((position) => onPosition(position ?? 1))
