import { publicSettings } from '@/kit/settings'

/** A picture of the picture server by its file name, such as "vesko/default.png". */
export const picture = (name: string) => publicSettings.picUrls + name

export type PictureStyle = 'w160' | 'w210' | 'w375' | 'w750-auto'

/**
 * An uploaded picture in the size in which it is shown: what arrives too large costs the user's time and data. One that is
 * written out is there already.
 */
export const sized = (address: string, style: PictureStyle) =>
  address.startsWith('data:') ? address : `${address}?x-oss-process=style/${style}`

/** The address under which a row has loaded its picture, for the page that it opens. */
export const loadedPicture = (address: string | undefined, style: PictureStyle) =>
  address ? sized(address, style) : undefined

/** The picture of a record without a cover. */
export const defaultCover = picture('vesko/default.png')
/** A user without a picture, and one who wishes to stay unknown. */
export const defaultAvatar = '/static/pages/images/userimg.png'
