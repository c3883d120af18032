import { getStorage, setStorage } from '@/kit/storage'

const KEPT = 100
/** In seconds; videos left before this position start from the beginning. */
const WORTH_RESUMING = 60

/** Stores the playback position of a video, except at its start or end. */
export function keepPosition(id: number, currentTime: number, duration: number) {
  if (currentTime <= 0 || currentTime >= duration) return
  const others = (getStorage('videoProcess') || []).filter((it) => it.id !== id)
  setStorage('videoProcess', [...others, { id, currentTime }].slice(-KEPT))
}

/** Position to resume from; `undefined` if none is stored or the video was barely started. */
export function resumePosition(id: number): number | undefined {
  const kept = (getStorage('videoProcess') || []).find((it) => it.id === id)
  return kept && kept.currentTime > WORTH_RESUMING ? kept.currentTime : undefined
}
