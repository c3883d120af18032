import { getStorage, setStorage } from '@/kit/storage'

const MAX_STORED_VIDEOS = 100
/** Videos that were left earlier than this start from the beginning. */
const MIN_RESUME_SECONDS = 60

/** Stores the playback position of a video, except at its start or end. */
export function storePosition(id: number, currentTime: number, duration: number) {
  if (currentTime <= 0 || currentTime >= duration) return
  const otherVideos = (getStorage('videoProcess') || []).filter((it) => it.id !== id)
  setStorage('videoProcess', [...otherVideos, { id, currentTime }].slice(-MAX_STORED_VIDEOS))
}

/** Position to resume from; `undefined` if none is stored or the video was barely started. */
export function resumePosition(id: number): number | undefined {
  const storedVideo = (getStorage('videoProcess') || []).find((it) => it.id === id)
  return storedVideo && storedVideo.currentTime > MIN_RESUME_SECONDS ? storedVideo.currentTime : undefined
}
