import { randomUUID } from 'node:crypto'
import type { PlayInfo } from '../../src/types/videoUpload'
import { Refusal } from '../refusal'

interface Upload {
  owner: number
  auth: string
  expires: number
  /** By their numbers from 1; one that comes again takes the place of the first. */
  parts: Map<number, ArrayBuffer>
  video?: Blob
  duration?: number
}

/** How many seconds an MP4 film takes, as its head says; the head may stand at the file's end. */
function durationIn(parts: ArrayBuffer[]): number | undefined {
  for (const part of parts) {
    const bytes = Buffer.from(part)
    const head = bytes.indexOf('mvhd')
    // Newer heads write their dates with twice as many bytes.
    if (head < 0 || bytes[head + 4] !== 0 || head + 24 > bytes.length) continue
    return Math.round(bytes.readUInt32BE(head + 20) / bytes.readUInt32BE(head + 16)) || undefined
  }
  return undefined
}

const AUTH_LIFE = 10 * 60_000
/** Where the service takes and plays videos. */
export const SERVICE = '/partner/vod'

/** The cloud service for videos: it takes a file in parts from whoever carries the server's credentials. */
export class VideoUploads {
  private readonly uploads = new Map<string, Upload>()

  private of(videoId: string, owner: number): Upload {
    const upload = this.uploads.get(videoId)
    if (upload?.owner !== owner) throw new Refusal('该视频不存在')
    return upload
  }
  begin(owner: number) {
    const videoId: string = randomUUID()
    this.uploads.set(videoId, { owner, auth: '', expires: 0, parts: new Map() })
    return this.admit(videoId, owner)
  }
  /** New credentials, with which the earlier ones end. */
  admit(videoId: string, owner: number) {
    const auth = randomUUID()
    Object.assign(this.of(videoId, owner), { auth, expires: Date.now() + AUTH_LIFE })
    return { videoId, auth }
  }

  /** Whether the credentials hold (still). */
  isAdmitted(videoId: string, auth: string): boolean {
    const upload = this.uploads.get(videoId)
    return upload?.auth === auth && upload.expires > Date.now()
  }
  take(videoId: string, part: number, bytes: ArrayBuffer) {
    this.uploads.get(videoId)?.parts.set(part, bytes)
  }
  /** Joins so many parts to the video; false when one is missing. */
  finish(videoId: string, count: number): boolean {
    const upload = this.uploads.get(videoId)
    const parts = Array.from({ length: count }, (_, index) => upload?.parts.get(index + 1)).filter(
      (part) => part !== undefined,
    )
    if (!upload || count < 1 || parts.length < count) return false
    upload.video = new Blob(parts, { type: 'video/mp4' })
    upload.duration = durationIn(parts)
    upload.parts.clear()
    return true
  }

  video = (videoId: string) => this.uploads.get(videoId)?.video
  playInfo = (videoId: string): PlayInfo & { duration?: number } => ({
    duration: this.uploads.get(videoId)?.duration,
    playUrl: `${SERVICE}/${videoId}.mp4`,
    coverURL: '/pictures/photo/turntable-7.svg',
  })
  isReady = (videoId: string, owner: number) => this.of(videoId, owner).video !== undefined
}
