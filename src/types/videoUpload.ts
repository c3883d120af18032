/** Account of the cloud video service to which the app uploads. */
export interface VodInfo {
  regionId: string
  accountId: string
}

/**
 * Credentials for uploading one video.
 * - PUT each part to `uploadAddress`/1, /2 and so on, with `uploadAuth` in the "authorization" header.
 * - POST {"parts": number of parts} to `uploadAddress` to join them.
 * - 403: the credentials have expired; uploaded parts are kept.
 * - 409: a part is missing.
 */
export interface UploadCredentials {
  uploadAuth: string
  uploadAddress: string
  videoId: string
}

/** Uploaded video; `playUrl` is absent until processing has finished. */
export interface PlayInfo {
  playUrl?: string
  coverURL?: string
}
