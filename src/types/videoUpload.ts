/** The cloud video service for whose account the app uploads. */
export interface VodInfo {
  regionId: string
  accountId: string
}

/**
 * What the service wants to see before it takes a video. The parts go by PUT to `uploadAddress`/1, /2 …, then a POST of
 * {"parts": how many} to `uploadAddress` joins them, each with `uploadAuth` as its "authorization" header. 403 says that
 * the credentials have expired, and the parts that have arrived stay; 409 that one is missing.
 */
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
