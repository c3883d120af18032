import { joinNonEmpty } from '@/catalogue/entryTexts'
import { call, type Outcome } from '@/kit/http'
import type { PageForm } from '@/kit/pager'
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
import { ShareChannel } from '@/types/payment'
import { config } from '@/utils/config'
import { scaledPictureUrl } from '@/utils/pictures'
import { htmlToText } from '@/utils/safeHtml'
import { isPostType } from './postKinds'
import { getChangeCount } from '@/sending/sharedState'
import { updateIfNewer, pollOptions, withDefaults } from './momentState'

/** Moment prepared for display. Its `url` contains either one video (`isHaveVideo`) or a list of pictures. */
export interface ShownMoment extends Moment {
  isHaveVideo: boolean
  pictures: string[]
}

/** Looks only at the text after the last dot, which may include a query string. */
const isVideoUrl = (url: string) => /mp4|MP4/.test(url.slice(url.lastIndexOf('.') + 1))

export function toShownMoment(moment: Moment): ShownMoment {
  const { url = '' } = moment
  const isHaveVideo = isVideoUrl(url)
  return { ...moment, isHaveVideo, pictures: isHaveVideo ? [] : url.split(',').filter(Boolean) }
}

export const countVotes = (poll: PollDetail) =>
  pollOptions(poll).reduce((sum, { count }) => sum + (Number(count) || 0), 0)

/** "浙江 杭州"; empty if the city is unknown. */
export const formatArea = ({ provinceName, cityName }: CommunityUser) =>
  joinNonEmpty([cityName && provinceName, cityName], ' ')
/** "2小时前 浙江 杭州" */
export const formatTimeAndArea = ({ time, userDTO }: Pick<Moment, 'time' | 'userDTO'>) =>
  joinNonEmpty([time, formatArea(userDTO)], ' ')

/** Link to the moment's own page. A `ShownMoment` is passed along and shown there while the page loads. */
export const linkToMoment = (moment: Pick<Moment, 'id'> | ShownMoment, extraQuery?: Query) => ({
  to: 'office/detail/detail',
  query: { contentId: moment.id, ...extraQuery },
  preview: { row: 'pictures' in moment ? moment : undefined },
})

/** `momentQuery` for community pages. The app doesn't read `isDistance`. */
export const communityMomentQuery = { isDistance: 1 }
/** `momentQuery` for shop pages: on the moment's page, users then link to their shop profiles. */
export const shopMomentQuery = { isDistance: 1, sourceType: 2 }

/** Limits a text to what a preview can show. Sanitizing and laying out long texts in full would block the list. */
export const truncateText = (text = '') => text.slice(0, 3000)

export const plainTextOf = (moment: Pick<Moment, 'type' | 'content'>) =>
  isPostType(moment.type) ? htmlToText(moment.content) : moment.content

export const shareTitleOf = (moment: Moment) => plainTextOf(moment).replaceAll('\n', ' ')

/** Sends a moment to a chat, with its first picture or the operator's default picture. */
export function shareMoment(moment: ShownMoment) {
  const [picture] = moment.pictures
  const { to: route, query } = linkToMoment(moment)
  const card = {
    title: shareTitleOf(moment),
    query,
    picture: picture ? scaledPictureUrl(picture, 'w375') : config().share_pic?.toString(),
  }
  sharePage({ route, createShareCard: () => card }, ShareChannel.chat)
}

/** Sends a request for moments, prepares them for display, and updates their likes and counts on all pages. */
export async function requestMoments(
  sendRequest: () => Promise<Outcome<MomentResponse[]>>,
): Promise<Outcome<ShownMoment[]>> {
  const changeCount = getChangeCount()
  const response = await sendRequest()
  if (!response.ok) return response
  const moments = (response.data ?? []).map(withDefaults)
  for (const moment of moments) updateIfNewer(moment, changeCount)
  return { ok: true, data: moments.map(toShownMoment) }
}

/** Loads a page of moments about one subject, with the total count. */
export async function loadMomentPage(
  query: MomentPageQuery,
): Promise<Outcome<{ list?: ShownMoment[]; total: number }>> {
  let total = 0
  const moments = await requestMoments(async () => {
    const response = await call('GET', moments_page, query)
    if (response.ok) total = Number(response.data?.total ?? 0)
    return response.ok ? { ok: true, data: response.data?.list } : response
  })
  return moments.ok ? { ok: true, data: { list: moments.data, total } } : moments
}

export const loadMoments = (fields: UntypedFields) => requestMoments(() => call('GET', moments_list, fields))

/** Loads the notes under an article or a product. */
export const loadNotes = (pageFields: PageForm, type: NoteType, subjectId: Id) =>
  loadMoments({ ...pageFields, type, orderType: MomentSortOrder.newest, productIds: subjectId })

/** Loads a moment for its own page. The server counts the request as a view. */
export async function loadMoment(id: Id): Promise<Outcome<ShownMoment>> {
  const outcome = await requestMoments(async () => {
    const response = await call('GET', moments_info, { id })
    return response.ok ? { ok: true, data: response.data && [response.data] } : response
  })
  return outcome.ok ? { ok: true, data: outcome.data?.[0] } : outcome
}
