/**
 * What people do with moments, kept once by the moment's id: its card in any list and its own page always agree. Flags
 * and counts change when the server has accepted, and never by an answer that is older than the last change.
 */
import { reactive } from 'vue'
import { callAloud, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { isLogins } from '@/kit/signIn'
import type { Flag } from '@/types/account'
import { moments_delete, moments_fabulous_save, poll_vote, shield_save } from '@/types/endpoints'
import { type Fabulous, FabulousType, type Moment } from '@/types/moments'

export interface MomentState extends Pick<Moment, 'isPraise' | 'isCollection' | 'count' | 'qyPoll'> {
  /** Deleted, or hidden by the viewer: its rows leave all lists. */
  isGone: boolean
}

interface Kept {
  state: MomentState
  /** When it last changed on this device, and how many changes await their answer. */
  changed: number
  underWay: number
}

const kept = new Map<number, Kept>()
const locks = new Set<string>()
let changes = 0

/** Taken before a request goes out, it tells later whether the answer is still news. */
export const momentClock = () => changes

let written = 0
/** How many moments the user has written since the start: by it a list that shows again knows whether it lacks one. */
export const writtenMoments = () => written
export const countWritten = () => void written++

/** Whatever the server still answers has not gone. */
const fieldsOf = ({ isPraise, isCollection, count, qyPoll }: Moment): MomentState => ({
  isPraise,
  isCollection,
  count: { ...count },
  qyPoll,
  isGone: false,
})

function entryOf(moment: Moment): Kept {
  const known = kept.get(moment.id)
  if (known) return known
  const entry = { state: reactive(fieldsOf(moment)), changed: changes, underWay: 0 }
  kept.set(moment.id, entry)
  return entry
}

/** Reactive: what a card shows and a tap changes. */
export const stateOf = (moment: Moment): MomentState => entryOf(moment).state

/** Takes over what the server says, unless something has changed since it was asked. */
export function keepNewest(moment: Moment, asked: number) {
  const { state, changed, underWay } = entryOf(moment)
  if (underWay === 0 && changed <= asked) Object.assign(state, fieldsOf(moment))
}

/** The rows of a list without those that have gone since it was loaded. */
export const stillThere = <Row extends Moment>(moments: Row[]) => moments.filter((moment) => !stateOf(moment).isGone)

/** Sends something that can't run twice at a time: on a slow connection people tap again. */
async function once<Answer>(
  lock: string,
  send: () => Promise<Outcome<Answer>>,
): Promise<{ data?: Answer } | undefined> {
  if (locks.has(lock)) return undefined
  locks.add(lock)
  const answer = await send()
  locks.delete(lock)
  return answer.ok ? answer : undefined
}

/** Sends a change and applies it when the server has accepted. */
async function change<Answer>(
  moment: Moment,
  what: string,
  send: () => Promise<Outcome<Answer>>,
  apply: (state: MomentState, answer?: Answer) => void,
): Promise<boolean> {
  const entry = entryOf(moment)
  entry.underWay++
  const answer = await once(`${what} ${moment.id}`, send)
  entry.underWay--
  if (!answer) return false
  apply(entry.state, answer.data)
  entry.changed = ++changes
  return true
}

const other = (flag: Flag): Flag => (flag === 1 ? 0 : 1)

/** Likes or collects a moment, or takes it back. Who isn't signed in is asked to. */
export async function submitFabulous(moment: Moment, type: typeof FabulousType.like | typeof FabulousType.collect) {
  if (!isLogins(true)) return
  const send = () => callAloud('POST', moments_fabulous_save, { type, momentsId: moment.id }, false)
  await change(moment, `mark ${type}`, send, (state) => {
    if (type === FabulousType.collect) {
      state.isCollection = other(state.isCollection)
      return
    }
    state.isPraise = other(state.isPraise)
    state.count.fabulousCount += state.isPraise ? 1 : -1
  })
}

/** Votes in the moment's poll. */
export async function submitPoll(moment: Moment, pollOptionCode: number) {
  const pollId = stateOf(moment).qyPoll?.id
  if (!pollId) return
  const send = () => callAloud('POST', poll_vote, { pollId, pollOptionCode }, false)
  const isDone = await change(moment, 'vote', send, (state, poll = state.qyPoll) => (state.qyPoll = poll))
  if (isDone) msg('投票成功')
}

/** Hides a moment from the viewer's lists. */
export async function shieldSave(moment: Moment) {
  const send = () => callAloud('POST', shield_save, { momentsId: moment.id })
  if (await change(moment, 'hide', send, (state) => (state.isGone = true))) msg('屏蔽成功')
}

/** The page has asked the user before. */
export const deleteMoment = (moment: Moment) =>
  change(
    moment,
    'delete',
    () => callAloud('POST', moments_delete, { id: moment.id }, false),
    (state) => (state.isGone = true),
  )

/** A comment on the moment itself has been written (1) or deleted (-1); replies don't count. */
export function countComment(momentsId: number, by: 1 | -1) {
  const entry = kept.get(momentsId)
  if (!entry) return
  entry.state.count.commentCount += by
  entry.changed = ++changes
}

/** Likes a comment, or takes it back; the comment is one that the page shows reactively. */
export async function likeComment(comment: Fabulous) {
  if (!isLogins(true)) return
  const { id: pid, momentsId } = comment
  const send = () => callAloud('POST', moments_fabulous_save, { type: FabulousType.like, momentsId, pid }, false)
  if (!(await once(`comment ${pid}`, send))) return
  comment.isPraise = other(comment.isPraise)
  comment.praiseNO += comment.isPraise ? 1 : -1
}
