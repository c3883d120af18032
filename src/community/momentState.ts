/** What people do with moments: its card in any list and its own page always agree. */
import { reactive } from 'vue'
import { ask } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { isLogins } from '@/kit/signIn'
import { moments_delete, moments_fabulous_save, moments_info, poll_vote, shield_save } from '@/types/endpoints'
import { FabulousType, type Moment, type MomentAnswer, type PollOption, type QyPoll } from '@/types/moments'
import { keepStates, other } from '@/sending/keptStates'
import { listFromJson } from '@/utils/json'
import { hasNothing, sendStep } from '@/sending/sendStep'
import { LONGEST_TEXT, readable } from '@/utils/texts'
import { isPostType, postKinds, type PostType } from './postKinds'

interface MomentState extends Pick<Moment, 'isPraise' | 'isCollection' | 'count' | 'qyPoll'> {
  /** Deleted, or hidden by the viewer: its rows leave all lists. */
  isGone: boolean
}

const written: PostType[] = []
export const countWritten = (type: PostType) => void written.push(type)
/** For a list that shows again: the place of the view in which something comes first that the user has written meanwhile. */
export function watchWritten(views: readonly { name: string }[]): () => number | undefined {
  let known = written.length
  return () => {
    const last = written.length > known ? written.at(-1) : undefined
    known = written.length
    return last && views.findIndex(({ name }) => name === postKinds[last].feed)
  }
}

/** Notes are plain text: a "<" in them begins no HTML. */
const wordsIn = ({ content = '', ...moment }: MomentAnswer) =>
  isPostType(moment.type) ? readable(content) : content.slice(0, LONGEST_TEXT)

/** A server leaves out what is empty or nought. */
export const whole = (moment: MomentAnswer): Moment => ({
  time: '',
  isPraise: 0,
  isCollection: 0,
  ...moment,
  content: wordsIn(moment),
  userDTO: { id: moment.userId, ...moment.userDTO },
  count: { browseCount: 0, fabulousCount: 0, commentCount: 0, ...moment.count },
})

/** Whatever the server still answers has not gone. */
const { stateOf, keepNewest, change, turn, follow } = keepStates(
  ({ isPraise, isCollection, count, qyPoll }: Moment): MomentState =>
    reactive({ isPraise, isCollection, count: { ...count }, qyPoll, isGone: false }),
  async ({ id }) => {
    const answer = await call('GET', moments_info, { id })
    return answer.ok ? { ok: true, data: answer.data && whole(answer.data) } : answer
  },
)
export { stateOf, keepNewest }

/** The rows of an answer without those that have gone since. */
export const stillThere = <Row extends Moment>(moments: Row[]) => moments.filter((moment) => !stateOf(moment).isGone)

/** Likes or collects a moment, or takes it back. Who isn't signed in is asked to. */
export async function submitFabulous(moment: Moment, type: typeof FabulousType.like | typeof FabulousType.collect) {
  if (!isLogins(true)) return
  const send = () => call('POST', moments_fabulous_save, { type, momentsId: moment.id })
  if (type === FabulousType.collect)
    return turn(moment, 'isCollection', send, (state) => (state.isCollection = other(state.isCollection)))
  await turn(moment, 'isPraise', send, (state) => {
    state.isPraise = other(state.isPraise)
    state.count.fabulousCount += state.isPraise ? 1 : -1
  })
}

/** Inside JSON text a server may write its flags as text. */
export const pollOptions = ({ optionJson }: QyPoll) =>
  listFromJson<PollOption>(optionJson).map((option) => ({ ...option, isVote: Number(option.isVote) === 1 }))

/** Votes in the moment's poll. */
export async function submitPoll(moment: Moment, pollOptionCode: number) {
  const pollId = stateOf(moment).qyPoll?.id
  if (!pollId) return
  const send = () => call('POST', poll_vote, { pollId, pollOptionCode })
  const apply = (state: MomentState, poll = state.qyPoll) => (state.qyPoll = poll)
  const isSo = ({ qyPoll }: MomentState) =>
    qyPoll !== undefined && pollOptions(qyPoll).some(({ code, isVote }) => code === pollOptionCode && isVote)
  if (await change(moment, 'vote', send, apply, isSo)) msg('投票成功')
}

/** Hides a moment from the viewer's lists. */
export async function shieldSave(moment: Moment) {
  const send = () => call('POST', shield_save, { momentsId: moment.id }, true)
  if (await change(moment, 'hide', send, (state) => (state.isGone = true))) msg('屏蔽成功')
}

/** The page has asked the user before. */
export async function deleteMoment({ id }: Moment): Promise<boolean> {
  const isGone = await sendStep(moments_delete, { id }, async () => hasNothing(await call('GET', moments_info, { id })))
  if (isGone) follow(id, (state) => (state.isGone = true))
  return isGone
}
export async function askAndDelete(moment: Moment) {
  if ((await ask({ content: '删除后将不可恢复，确认删除吗？' })) && (await deleteMoment(moment))) msg('删除成功')
}

/** A comment on the moment itself has been written (1) or deleted (-1); replies don't count. */
export const countComment = (momentsId: number, by: 1 | -1) =>
  follow(momentsId, (state) => (state.count.commentCount += by))
