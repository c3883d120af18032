import { getStorage, setStorage } from '@/kit/storage'

const KEPT = 100
/** Whoever has seen less than this, in seconds, begins anew. */
const WORTH_RESUMING = 60

/** Remembers how far a video has been watched; one at its start or its end leaves no place to come back to. */
export function keepPosition(id: number, currentTime: number, duration: number) {
  if (currentTime <= 0 || currentTime >= duration) return
  const others = (getStorage('videoProcess') || []).filter((it) => it.id !== id)
  setStorage('videoProcess', [...others, { id, currentTime }].slice(-KEPT))
}

/** Where somebody may want to go on; nothing for a video hardly begun. */
export function resumePosition(id: number): number | undefined {
  const kept = (getStorage('videoProcess') || []).find((it) => it.id === id)
  return kept && kept.currentTime > WORTH_RESUMING ? kept.currentTime : undefined
}
