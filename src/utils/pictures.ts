import { publicSettings } from '@/kit/settings'

/** Returns the URL of one of the app's own pictures on the picture server, such as "vesko/default.png". */
export const pictureUrl = (name: string) => publicSettings.picUrls + name

/** Name of a size that the picture server provides; the number is the width in pixels. */
export type PictureSize = 'w160' | 'w210' | 'w375' | 'w750-auto'

/**
 * Returns the URL of an uploaded picture, scaled by the server to the displayed size to save data. Data URLs stay
 * unchanged.
 */
export const scaledPictureUrl = (url: string, size: PictureSize) =>
  url.startsWith('data:') ? url : `${url}?x-oss-process=style/${size}`

/**
 * Returns the URL at which a row or tile shows its picture. The page that it opens shows this picture until it has
 * loaded its own.
 */
export const previewPictureUrl = (url: string | undefined, size: PictureSize) =>
  url ? scaledPictureUrl(url, size) : undefined

export const defaultCover = pictureUrl('vesko/default.png')
/** For users without a picture and for anonymous users. */
export const defaultAvatar = '/static/pages/images/userimg.png'
