import { publicSettings } from '@/kit/settings'

/** Returns the URL of a file on the picture server, such as "vesko/default.png". */
export const pictureUrl = (name: string) => publicSettings.picUrls + name

export type PictureSize = 'w160' | 'w210' | 'w375' | 'w750-auto'

/**
 * Returns the URL of an uploaded picture, scaled by the server to the displayed size to save data. Data URLs stay
 * unchanged.
 */
export const scaledPictureUrl = (url: string, style: PictureSize) =>
  url.startsWith('data:') ? url : `${url}?x-oss-process=style/${style}`

/** Returns the URL of a picture that a list row shows, as preview data for the page that the row opens. */
export const previewPictureUrl = (url: string | undefined, style: PictureSize) =>
  url ? scaledPictureUrl(url, style) : undefined

export const defaultCover = pictureUrl('vesko/default.png')
/** For users without a picture and for anonymous users. */
export const defaultAvatar = '/static/pages/images/userimg.png'
