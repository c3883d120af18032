import { randomUUID } from 'node:crypto'
import { Refusal } from '../answer'

interface Upload {
  owner: number
  auth: string
  expires: number
  /** By their numbers from 1; one that comes again takes the place of the first. */
  parts: Map<number, ArrayBuffer>
  video?: Blob
}

const AUTH_LIFE = 10 * 60_000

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
    upload.parts.clear()
    return true
  }

  video = (videoId: string) => this.uploads.get(videoId)?.video
  isReady = (videoId: string, owner: number) => this.of(videoId, owner).video !== undefined
}
