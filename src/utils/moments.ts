/** Moments as the screens show them, and the requests that all their lists share. */
import { call, type Fields, type Outcome } from '@/kit/http'
import type { Id } from '@/types/account'
import { moments_info, moments_list } from '@/types/endpoints'
import type { Moment, PollOption, QyPoll } from '@/types/moments'
import { listFromJson } from './json'
import { keepNewest, momentClock } from './momentState'

/** A moment with what its media are: `url` is the address of one video, or there are pictures. */
export interface ShownMoment extends Moment {
  isHaveVideo: boolean
  pictures: string[]
}

/** What follows the last dot tells a video, whatever comes behind its ending. */
const isVideo = (url: string) => /mp4|MP4/.test(url.slice(url.lastIndexOf('.') + 1))

export function shownMoment(moment: Moment): ShownMoment {
  const { url = '' } = moment
  const isHaveVideo = isVideo(url)
  return { ...moment, isHaveVideo, pictures: isHaveVideo ? [] : url.split(',').filter(Boolean) }
}

export const pollOptions = ({ optionJson }: QyPoll) => listFromJson<PollOption>(optionJson)
/** How many have voted. */
export const voteCount = (poll: QyPoll) => pollOptions(poll).reduce((sum, { count }) => sum + (Number(count) || 0), 0)

/** The moments that a request answers, ready to be shown. */
export async function momentsOf(ask: () => Promise<Outcome<Moment[]>>): Promise<Outcome<ShownMoment[]>> {
  const asked = momentClock()
  const answer = await ask()
  if (!answer.ok) return answer
  for (const moment of answer.data) keepNewest(moment, asked)
  return { ok: true, data: answer.data.map(shownMoment) }
}

export const loadMoments = (fields: Fields) => momentsOf(() => call('GET', moments_list, fields))

/** One moment for its own page. Opening it counts as a view. */
export async function loadMoment(id: Id): Promise<Outcome<ShownMoment>> {
  const answer = await momentsOf(async () => {
    const found = await call('GET', moments_info, { id })
    return found.ok ? { ok: true, data: [found.data] } : found
  })
  return answer.ok ? { ok: true, data: answer.data[0]! } : answer
}
