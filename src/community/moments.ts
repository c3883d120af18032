import { joinNonEmpty } from '@/catalogue/entryTexts'
import { call, type Outcome } from '@/kit/http'
import type { PagingFields } from '@/kit/pager'
import type { Query } from '@/kit/pages'
import { sharePage } from '@/kit/share'
import type { Id } from '@/types/account'
import type { UntypedFields } from '@/types/endpoint'
import { moments_info, moments_list, moments_page } from '@/types/endpoints'
import {
  type Moment,
  type MomentResponse,
  type MomentPageQuery,
  MomentSortOrder,
  type NoteType,
  type PollDetail,
  type CommunityUser,
} from '@/types/moments'
import { config } from '@/utils/config'
import { scaledPictureUrl } from '@/utils/pictures'
import { htmlToText } from '@/utils/safeHtml'
import { isPostType } from './postKinds'
import { getChangeCount } from '@/sending/sharedState'
import { updateIfNewer, pollOptions, withDefaults } from './momentState'

/** Moment with its media: `url` contains either one video or a list of pictures. */
export interface ShownMoment extends Moment {
  isHaveVideo: boolean
  pictures: string[]
}

/** Looks only at the text after the last dot, which may include a query string. */
const isVideo = (url: string) => /mp4|MP4/.test(url.slice(url.lastIndexOf('.') + 1))

export function toShownMoment(moment: Moment): ShownMoment {
  const { url = '' } = moment
  const isHaveVideo = isVideo(url)
  return { ...moment, isHaveVideo, pictures: isHaveVideo ? [] : url.split(',').filter(Boolean) }
}

export const voteCount = (poll: PollDetail) =>
  pollOptions(poll).reduce((sum, { count }) => sum + (Number(count) || 0), 0)

/** "浙江 杭州" */
export const areaOf = ({ provinceName, cityName }: CommunityUser) =>
  joinNonEmpty([cityName && provinceName, cityName], ' ')
/** "2小时前 浙江 杭州" */
export const timeAndArea = ({ time, userDTO }: Pick<Moment, 'time' | 'userDTO'>) =>
  joinNonEmpty([time, areaOf(userDTO)], ' ')

/** Link to the moment's own page, which shows the card's data while it loads. */
export const linkToMoment = (moment: Pick<Moment, 'id'> | ShownMoment, extraQuery?: Query) => ({
  to: 'office/detail/detail',
  query: { contentId: moment.id, ...extraQuery },
  preview: { row: 'pictures' in moment ? moment : undefined },
})

/** Limits a text to what a preview can show. Sanitizing and laying out long texts in full would block the list. */
export const truncateText = (text = '') => text.slice(0, 3000)

/** Text of a moment without HTML tags. */
export const plainTextOf = (moment: Pick<Moment, 'type' | 'content'>) =>
  isPostType(moment.type) ? htmlToText(moment.content) : moment.content

export const shareTitle = (moment: Moment) => plainTextOf(moment).replaceAll('\n', ' ')

/** Shares a moment with its first picture, or the operator's default picture. */
export function shareMoment(moment: ShownMoment) {
  const [picture] = moment.pictures
  const { to: route, query } = linkToMoment(moment)
  const card = {
    title: shareTitle(moment),
    query,
    picture: picture ? scaledPictureUrl(picture, 'w375') : config().share_pic?.toString(),
  }
  sharePage({ route, createShareCard: () => card })
}

/** Runs a request for moments and prepares the response for display. */
export async function requestMoments(
  sendRequest: () => Promise<Outcome<MomentResponse[]>>,
): Promise<Outcome<ShownMoment[]>> {
  const changeCount = getChangeCount()
  const answer = await sendRequest()
  if (!answer.ok) return answer
  const moments = (answer.data ?? []).map(withDefaults)
  for (const moment of moments) updateIfNewer(moment, changeCount)
  return { ok: true, data: moments.map(toShownMoment) }
}

/** Loads a page of moments about one subject, with the total count. */
export async function loadMomentPage(
  query: MomentPageQuery,
): Promise<Outcome<{ list?: ShownMoment[]; total: number }>> {
  let total = 0
  const moments = await requestMoments(async () => {
    const answer = await call('GET', moments_page, query)
    if (answer.ok) total = Number(answer.data?.total ?? 0)
    return answer.ok ? { ok: true, data: answer.data?.list } : answer
  })
  return moments.ok ? { ok: true, data: { list: moments.data, total } } : moments
}

export const loadMoments = (fields: UntypedFields) => requestMoments(() => call('GET', moments_list, fields))

export const loadNotes = (pageFields: PagingFields, type: NoteType, parentId: Id) =>
  loadMoments({ ...pageFields, type, orderType: MomentSortOrder.newest, productIds: parentId })

/** Loads a moment for its own page. The server counts the request as a view. */
export async function loadMoment(id: Id): Promise<Outcome<ShownMoment>> {
  const answer = await requestMoments(async () => {
    const response = await call('GET', moments_info, { id })
    return response.ok ? { ok: true, data: response.data && [response.data] } : response
  })
  return answer.ok ? { ok: true, data: answer.data?.[0] } : answer
}
