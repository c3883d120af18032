/** Likes, votes, counts and deletion of moments, shared by the cards in all lists and the moment's own page. */
import { reactive } from 'vue'
import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { requireSignIn } from '@/kit/signIn'
import { moments_delete, moments_fabulous_save, moments_info, poll_vote, shield_save } from '@/types/endpoints'
import { FabulousType, type Moment, type MomentResponse, type PollOption, type PollDetail } from '@/types/moments'
import { createSharedState, toggledFlag } from '@/sending/sharedState'
import { listFromJson } from '@/utils/json'
import { confirmsDeletion, sendIrreversible } from '@/sending/sendIrreversible'
import { MAX_TEXT_LENGTH, truncateHtml } from '@/utils/texts'
import { isPostType, postKinds, type PostType } from './postKinds'

interface MomentState extends Pick<Moment, 'isPraise' | 'isCollection' | 'count' | 'qyPoll'> {
  /** Deleted, or hidden by the viewer. All lists leave such moments out. */
  isDeletedOrHidden: boolean
}

/** Types of the posts that the user has written since the app started, oldest first. */
const newPostTypes: PostType[] = []
/** Lets feeds open the tab with the user's new post. */
export const announceNewPost = (type: PostType) => void newPostTypes.push(type)
/**
 * Finds the tab in which the user's new post comes first. Call the returned function in `onShow`: it returns the index
 * of the tab, or undefined if the user has written nothing since the last call.
 */
export function watchNewPosts(tabs: readonly { name: string }[]): () => number | undefined {
  let checkedCount = newPostTypes.length
  return () => {
    const newestType = newPostTypes.length > checkedCount ? newPostTypes.at(-1) : undefined
    checkedCount = newPostTypes.length
    return newestType && tabs.findIndex(({ name }) => name === postKinds[newestType].feedTabName)
  }
}

/** Limits the length of a moment's text. Notes are plain text: a "<" in them doesn't start an HTML tag. */
const limitContent = ({ content = '', ...moment }: MomentResponse) =>
  isPostType(moment.type) ? truncateHtml(content) : content.slice(0, MAX_TEXT_LENGTH)

/** Fills in fields that the server omits when they are empty or 0. */
export const withDefaults = (moment: MomentResponse): Moment => ({
  time: '',
  isPraise: 0,
  isCollection: 0,
  ...moment,
  // The server may send 0 or "0" for moments that don't refer to another one.
  source: Number(moment.source) === 0 ? undefined : moment.source,
  content: limitContent(moment),
  userDTO: { id: moment.userId, ...moment.userDTO },
  count: { browseCount: 0, fabulousCount: 0, commentCount: 0, ...moment.count },
})

/** `isDeletedOrHidden` starts as false: the server doesn't return deleted or hidden moments. */
const { stateOf, updateIfNewer, sendChange, toggle, applyConfirmed } = createSharedState(
  ({ isPraise, isCollection, count, qyPoll }: Moment): MomentState =>
    reactive({ isPraise, isCollection, count: { ...count }, qyPoll, isDeletedOrHidden: false }),
  async ({ id }) => {
    const response = await call('GET', moments_info, { id })
    return response.ok ? { ok: true, data: response.data && withDefaults(response.data) } : response
  },
)
export { stateOf, updateIfNewer }

export const visibleMoments = <Row extends Moment>(moments: Row[]) =>
  moments.filter((moment) => !stateOf(moment).isDeletedOrHidden)

/** Likes or collects a moment, or undoes it. */
export async function submitFabulous(moment: Moment, type: typeof FabulousType.like | typeof FabulousType.collect) {
  if (!requireSignIn()) return
  const send = () => call('POST', moments_fabulous_save, { type, momentsId: moment.id })
  if (type === FabulousType.collect)
    return toggle(moment, 'isCollection', send, (state) => (state.isCollection = toggledFlag(state.isCollection)))
  await toggle(moment, 'isPraise', send, (state) => {
    state.isPraise = toggledFlag(state.isPraise)
    state.count.fabulousCount += state.isPraise ? 1 : -1
  })
}

/** Options of a poll. `isVote`: whether the user has voted for the option; it may be a string inside `optionJson`. */
export const pollOptions = ({ optionJson }: PollDetail) =>
  listFromJson<PollOption>(optionJson).map((option) => ({ ...option, isVote: Number(option.isVote) === 1 }))

export async function submitPoll(moment: Moment, pollOptionCode: number) {
  const pollId = stateOf(moment).qyPoll?.id
  if (!pollId) return
  const send = () => call('POST', poll_vote, { pollId, pollOptionCode })
  // The response contains the poll with its result.
  const apply = (state: MomentState, pollWithResult = state.qyPoll) => (state.qyPoll = pollWithResult)
  const isApplied = ({ qyPoll }: MomentState) =>
    qyPoll !== undefined && pollOptions(qyPoll).some(({ code, isVote }) => code === pollOptionCode && isVote)
  if (await sendChange(moment, 'vote', send, apply, isApplied)) msg('投票成功')
}

/** Hides a moment from all lists of the viewer. */
export async function shieldSave(moment: Moment) {
  const send = () => call('POST', shield_save, { momentsId: moment.id }, { showLoading: true })
  if (await sendChange(moment, 'hide', send, (state) => (state.isDeletedOrHidden = true))) msg('屏蔽成功')
}

/** Deletes a moment without asking for confirmation. */
export async function deleteMoment({ id }: Moment): Promise<boolean> {
  const isDeleted = await sendIrreversible(moments_delete, { id }, async () =>
    confirmsDeletion(await call('GET', moments_info, { id })),
  )
  if (isDeleted) applyConfirmed(id, (state) => (state.isDeletedOrHidden = true))
  return isDeleted
}
export async function confirmAndDelete(moment: Moment) {
  if ((await showConfirm({ content: '删除后将不可恢复，确认删除吗？' })) && (await deleteMoment(moment)))
    msg('删除成功')
}

/** Updates the comment count after a comment on the moment was written (1) or deleted (-1). Replies don't count. */
export const adjustCommentCount = (momentsId: number, difference: 1 | -1) =>
  applyConfirmed(momentsId, (state) => (state.count.commentCount += difference))
