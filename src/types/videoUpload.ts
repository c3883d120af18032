/** The cloud video service for whose account the app uploads. */
export interface VodInfo {
  regionId: string
  accountId: string
}

/** What the service wants to see before it takes the parts of a video. */
export interface UploadCredentials {
  uploadAuth: string
  uploadAddress: string
  videoId: string
}

/** An uploaded video; its address is absent until the service has got it ready. */
export interface PlayInfo {
  playUrl?: string
  coverURL?: string
}
