import { getStorage, setStorage } from '@/kit/storage'

const MAX_STORED_VIDEOS = 100
/** Videos that were left earlier than this offer no button for resuming. */
const MIN_RESUME_SECONDS = 60

/** Stores the playback position of a video. At its start or end, keeps the position stored before. */
export function storePosition(videoId: number, currentTime: number, duration: number) {
  if (currentTime <= 0 || currentTime >= duration) return
  const otherVideos = (getStorage('videoProcess') || []).filter((it) => it.id !== videoId)
  setStorage('videoProcess', [...otherVideos, { id: videoId, currentTime }].slice(-MAX_STORED_VIDEOS))
}

/** Position from which the user can resume a video; undefined if none is stored or the video was barely started. */
export function getResumePosition(videoId: number): number | undefined {
  const storedVideo = (getStorage('videoProcess') || []).find((it) => it.id === videoId)
  return storedVideo && storedVideo.currentTime > MIN_RESUME_SECONDS ? storedVideo.currentTime : undefined
}
