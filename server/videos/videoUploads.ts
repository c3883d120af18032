import { randomUUID } from 'node:crypto'
import type { PlayInfo } from '../../src/types/videoUpload'
import { ApiError } from '../apiError'

interface Upload {
  ownerId: number
  /** Secret that authorises the client to send parts until `expiresAt`. */
  auth: string
  expiresAt: number
  /** Parts by number, starting at 1. A part that is sent again replaces the earlier one. */
  parts: Map<number, ArrayBuffer>
  /** Set when all parts have been joined. */
  video?: Blob
  /** In seconds. */
  duration?: number
}

/**
 * Returns the duration of an MP4 file in seconds, from its `mvhd` header. The header can be at the start or the end of
 * the file.
 */
function readDuration(parts: ArrayBuffer[]): number | undefined {
  for (const part of parts) {
    const bytes = Buffer.from(part)
    const headerStart = bytes.indexOf('mvhd')
    // Version 1 headers have longer date fields, so the duration is at another position. They are skipped.
    if (headerStart < 0 || bytes[headerStart + 4] !== 0 || headerStart + 24 > bytes.length) continue
    const unitsPerSecond = bytes.readUInt32BE(headerStart + 16)
    return Math.round(bytes.readUInt32BE(headerStart + 20) / unitsPerSecond) || undefined
  }
  return undefined
}

const CREDENTIALS_LIFETIME_MS = 10 * 60_000
/** Base path of the simulated video service. */
export const VIDEO_SERVICE_PATH = '/partner/vod'

/** Simulated cloud service for videos. Clients get credentials from the API and then upload a file in parts. */
export class VideoUploads {
  private readonly uploads = new Map<string, Upload>()

  private getOwn(videoId: string, userId: number): Upload {
    const upload = this.uploads.get(videoId)
    if (upload?.ownerId !== userId) throw new ApiError('该视频不存在')
    return upload
  }
  createUpload(ownerId: number) {
    const videoId: string = randomUUID()
    this.uploads.set(videoId, { ownerId, auth: '', expiresAt: 0, parts: new Map() })
    return this.issueCredentials(videoId, ownerId)
  }
  /** Issues new credentials, which invalidates the previous ones. */
  issueCredentials(videoId: string, userId: number) {
    const auth = randomUUID()
    Object.assign(this.getOwn(videoId, userId), { auth, expiresAt: Date.now() + CREDENTIALS_LIFETIME_MS })
    return { videoId, auth }
  }

  hasValidCredentials(videoId: string, auth: string): boolean {
    const upload = this.uploads.get(videoId)
    return upload?.auth === auth && upload.expiresAt > Date.now()
  }
  storePart(videoId: string, part: number, bytes: ArrayBuffer) {
    this.uploads.get(videoId)?.parts.set(part, bytes)
  }
  /** Joins `count` parts into the video. Returns false if one is missing. */
  joinParts(videoId: string, count: number): boolean {
    const upload = this.uploads.get(videoId)
    const parts = Array.from({ length: count }, (_, index) => upload?.parts.get(index + 1)).filter(
      (part) => part !== undefined,
    )
    if (!upload || count < 1 || parts.length < count) return false
    upload.video = new Blob(parts, { type: 'video/mp4' })
    upload.duration = readDuration(parts)
    upload.parts.clear()
    return true
  }

  findVideo = (videoId: string) => this.uploads.get(videoId)?.video
  playInfo = (videoId: string): PlayInfo & { duration?: number } => ({
    duration: this.uploads.get(videoId)?.duration,
    playUrl: `${VIDEO_SERVICE_PATH}/${videoId}.mp4`,
    coverURL: '/pictures/photo/turntable-7.svg',
  })
  /** Whether all parts of the user's video have been received and joined. */
  isReady = (videoId: string, userId: number) => this.getOwn(videoId, userId).video !== undefined
}
