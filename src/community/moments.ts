/** Moments as the screens show them, and the requests that all their lists share. */
import { joined } from '@/catalogue/entryTexts'
import { call, type Outcome } from '@/kit/http'
import type { PageForm } from '@/kit/pager'
import type { Query } from '@/kit/pages'
import { sharePage } from '@/kit/share'
import type { Id } from '@/types/account'
import type { Fields } from '@/types/endpoint'
import { moments_info, moments_list, moments_page } from '@/types/endpoints'
import {
  type Moment,
  type MomentAnswer,
  type MomentPageQuery,
  MomentSortOrder,
  type NoteType,
  type QyPoll,
  type UserDTO,
} from '@/types/moments'
import { config } from '@/utils/config'
import { sized } from '@/utils/pictures'
import { wordsOf } from '@/utils/safeHtml'
import { isPostType } from './postKinds'
import { changeClock } from '@/sending/keptStates'
import { keepNewest, pollOptions, whole } from './momentState'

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

/** How many have voted. */
export const voteCount = (poll: QyPoll) => pollOptions(poll).reduce((sum, { count }) => sum + (Number(count) || 0), 0)

/** "浙江 杭州" */
export const areaOf = ({ provinceName, cityName }: UserDTO) => joined([cityName && provinceName, cityName], ' ')
/** "2小时前 浙江 杭州" */
export const whenAndWhere = ({ time, userDTO }: Pick<Moment, 'time' | 'userDTO'>) =>
  joined([time, areaOf(userDTO)], ' ')

/** The moment's own page. Opened from a card it starts with what the card has. */
export const momentPage = (moment: Pick<Moment, 'id'> | ShownMoment, more?: Query) => ({
  to: 'office/detail/detail',
  query: { contentId: moment.id, ...more },
  glimpse: { row: 'pictures' in moment ? moment : undefined },
})

/** As much of a text as its first lines can show: to clean and lay out all of it would hold up the list. */
export const beginningOf = (text = '') => text.slice(0, 3000)

/** What it says without its HTML. */
export const plainWords = (moment: Pick<Moment, 'type' | 'content'>) =>
  isPostType(moment.type) ? wordsOf(moment.content) : moment.content

/** The same in one line. */
export const shareTitle = (moment: Moment) => plainWords(moment).replaceAll('\n', ' ')

/** Lets the user send a moment to somebody, with its first picture or, if it has none, that of the operator. */
export function shareMoment(moment: ShownMoment) {
  const [picture] = moment.pictures
  const { to: route, query } = momentPage(moment)
  const card = {
    title: shareTitle(moment),
    query,
    picture: picture ? sized(picture, 'w375') : config().share_pic?.toString(),
  }
  sharePage({ route, share: () => card })
}

/** The moments that a request answers, ready to be shown. */
export async function momentsOf(ask: () => Promise<Outcome<MomentAnswer[]>>): Promise<Outcome<ShownMoment[]>> {
  const asked = changeClock()
  const answer = await ask()
  if (!answer.ok) return answer
  const moments = (answer.data ?? []).map(whole)
  for (const moment of moments) keepNewest(moment, asked)
  return { ok: true, data: moments.map(shownMoment) }
}

/** A page of the moments about a subject, with how many there are. */
export async function loadMomentPage(
  query: MomentPageQuery,
): Promise<Outcome<{ list?: ShownMoment[]; total: number }>> {
  let total = 0
  const moments = await momentsOf(async () => {
    const answer = await call('GET', moments_page, query)
    if (answer.ok) total = Number(answer.data?.total ?? 0)
    return answer.ok ? { ok: true, data: answer.data?.list } : answer
  })
  return moments.ok ? { ok: true, data: { list: moments.data, total } } : moments
}

export const loadMoments = (fields: Fields) => momentsOf(() => call('GET', moments_list, fields))

/** The newest words under an article or under goods. */
export const loadNotes = (form: PageForm, type: NoteType, under: Id) =>
  loadMoments({ ...form, type, orderType: MomentSortOrder.newest, productIds: under })

/** One moment for its own page. Opening it counts as a view. */
export async function loadMoment(id: Id): Promise<Outcome<ShownMoment>> {
  const answer = await momentsOf(async () => {
    const found = await call('GET', moments_info, { id })
    return found.ok ? { ok: true, data: found.data && [found.data] } : found
  })
  return answer.ok ? { ok: true, data: answer.data?.[0] } : answer
}
