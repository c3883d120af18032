/** Account for the cloud video service to which the app uploads videos. */
export interface VodInfo {
  regionId: string
  accountId: string
}

/**
 * Credentials for uploading a video.
 * - PUT each part to `uploadAddress`/1, /2 and so on, with `uploadAuth` in the "authorization" header.
 * - POST {"parts": number of parts} to `uploadAddress` to join the parts.
 * - Status 403 means that the credentials have expired. The parts uploaded so far are kept.
 * - Status 409 means that a part is missing.
 */
export interface UploadCredentials {
  uploadAuth: string
  uploadAddress: string
  videoId: string
}

/** Uploaded video. */
export interface PlayInfo {
  /** Missing until the service has processed the video. */
  playUrl?: string
  coverURL?: string
}
