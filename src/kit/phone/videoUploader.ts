import type { VideoUpload } from './shell'

const PART_BYTES = 1024 * 1024
const MAX_PARALLEL_PARTS = 5
const MAX_RETRIES = 3
const RETRY_DELAY_MS = 2000
const TIMEOUT_MS = 60_000
const CREDENTIALS_EXPIRED = 403

/**
 * Interrupted uploads, by name, size and date of the file. If the user chooses the same video again, only the remaining
 * parts are uploaded.
 */
const interruptedUploads = new Map<string, { videoId: string; remainingParts: Set<number> }>()

const pause = () => new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS))

/** Sends a request and returns the HTTP status, or 0 if there is no response. */
async function request(url: string, init: RequestInit, signal: AbortSignal): Promise<number> {
  const abortController = new AbortController()
  const abort = () => abortController.abort()
  const timer = setTimeout(abort, TIMEOUT_MS)
  signal.addEventListener('abort', abort)
  try {
    return (await fetch(url, { ...init, signal: abortController.signal })).status
  } catch {
    return 0
  } finally {
    clearTimeout(timer)
    signal.removeEventListener('abort', abort)
  }
}

/** Uploads a video in parts, several at a time. Returns its id, or undefined if a part fails after all retries. */
export async function uploadVideo({ file, fetchCredentials, signal }: VideoUpload): Promise<string | undefined> {
  const key = [file.name, file.size, file.lastModified].join('/')
  const interrupted = interruptedUploads.get(key)
  interruptedUploads.delete(key)
  const credentials = await fetchCredentials(interrupted?.videoId)
  if (!credentials) return undefined

  const { videoId, uploadAddress } = credentials
  const partCount = Math.ceil(file.size / PART_BYTES)
  const remainingParts =
    interrupted?.remainingParts ?? new Set(Array.from({ length: partCount }, (_, index) => index + 1))
  /** Authorization for all parts. When it has expired, the first part that is rejected renews it. */
  let sharedAuthorization = Promise.resolve<string | undefined>(credentials.uploadAuth)

  /** Returns whether the request has succeeded, after retries if necessary. */
  async function send(method: string, path: string, body: BodyInit): Promise<boolean> {
    for (let retries = 0; retries <= MAX_RETRIES; retries++) {
      if (retries > 0) await pause()
      const usedAuthorization = sharedAuthorization
      const authorization = await usedAuthorization
      if (!authorization || signal.aborted) return false
      const status = await request(uploadAddress + path, { method, body, headers: { authorization } }, signal)
      if (status >= 200 && status < 300) return true
      if (status === CREDENTIALS_EXPIRED && sharedAuthorization === usedAuthorization)
        sharedAuthorization = fetchCredentials(videoId).then((renewed) => renewed?.uploadAuth)
    }
    return false
  }

  const queuedParts = [...remainingParts]
  async function sendParts() {
    for (let part = queuedParts.shift(); part; part = queuedParts.shift()) {
      if (await send('PUT', `/${part}`, file.slice((part - 1) * PART_BYTES, part * PART_BYTES)))
        remainingParts.delete(part)
      else queuedParts.splice(0)
    }
  }
  await Promise.all(Array.from({ length: MAX_PARALLEL_PARTS }, sendParts))
  if (remainingParts.size > 0) interruptedUploads.set(key, { videoId, remainingParts })
  else if (await send('POST', '', JSON.stringify({ parts: partCount }))) return videoId
  return undefined
}
