import type { VideoUpload } from './shell'

const PART = 1024 * 1024
const AT_ONCE = 5
const RETRIES = 3
const PAUSE = 2000
const TIMEOUT = 60_000
const EXPIRED = 403

/**
 * Missing parts of interrupted uploads. If the user chooses the same video again, its upload resumes instead of
 * starting anew.
 */
const unfinished = new Map<string, { videoId: string; remainingParts: Set<number> }>()

const pause = () => new Promise((resolve) => setTimeout(resolve, PAUSE))

/** Returns the status of the response; 0 if the request failed or timed out. */
async function request(address: string, init: RequestInit, stop: AbortSignal): Promise<number> {
  const ending = new AbortController()
  const end = () => ending.abort()
  const timer = setTimeout(end, TIMEOUT)
  stop.addEventListener('abort', end)
  try {
    return (await fetch(address, { ...init, signal: ending.signal })).status
  } catch {
    return 0
  } finally {
    clearTimeout(timer)
    stop.removeEventListener('abort', end)
  }
}

/** Uploads a video in parts, several of them in parallel, each with retries. */
export async function uploadVideo({ file, fetchCredentials, signal }: VideoUpload): Promise<string | undefined> {
  const key = [file.name, file.size, file.lastModified].join('/')
  const earlier = unfinished.get(key)
  unfinished.delete(key)
  const credentials = await fetchCredentials(earlier?.videoId)
  if (!credentials) return undefined

  const { videoId, uploadAddress } = credentials
  const parts = Math.ceil(file.size / PART)
  const remainingParts = earlier?.remainingParts ?? new Set(Array.from({ length: parts }, (_, index) => index + 1))
  let admission = Promise.resolve<string | undefined>(credentials.uploadAuth)

  async function send(method: string, path: string, body: BodyInit): Promise<boolean> {
    for (let retries = 0; retries <= RETRIES; retries++) {
      if (retries > 0) await pause()
      const currentAdmission = admission
      const authorization = await currentAdmission
      if (!authorization || signal.aborted) return false
      const status = await request(uploadAddress + path, { method, body, headers: { authorization } }, signal)
      if (status >= 200 && status < 300) return true
      // All parts share the credentials: the first one to be rejected because they have expired renews them.
      if (status === EXPIRED && admission === currentAdmission)
        admission = fetchCredentials(videoId).then((renewed) => renewed?.uploadAuth)
    }
    return false
  }

  const waiting = [...remainingParts]
  async function sendParts() {
    for (let part = waiting.shift(); part; part = waiting.shift()) {
      if (await send('PUT', `/${part}`, file.slice((part - 1) * PART, part * PART))) remainingParts.delete(part)
      else waiting.splice(0)
    }
  }
  await Promise.all(Array.from({ length: AT_ONCE }, sendParts))
  if (remainingParts.size > 0) unfinished.set(key, { videoId, remainingParts })
  else if (await send('POST', '', JSON.stringify({ parts }))) return videoId
  return undefined
}
