import { publicSettings } from '@/kit/settings'

/** Returns the URL of a file on the picture server, such as "vesko/default.png". */
export const picture = (name: string) => publicSettings.picUrls + name

export type PictureStyle = 'w160' | 'w210' | 'w375' | 'w750-auto'

/**
 * Returns the URL of an uploaded picture, scaled by the server to the displayed size to save data. Data URLs stay
 * unchanged.
 */
export const sized = (address: string, style: PictureStyle) =>
  address.startsWith('data:') ? address : `${address}?x-oss-process=style/${style}`

/** Returns the URL under which a list row has loaded its picture, as preview data for the page that it opens. */
export const loadedPicture = (address: string | undefined, style: PictureStyle) =>
  address ? sized(address, style) : undefined

export const defaultCover = picture('vesko/default.png')
/** For users without a picture and for anonymous users. */
export const defaultAvatar = '/static/pages/images/userimg.png'
