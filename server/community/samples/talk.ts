import type { Dice } from '../../dice'
import { timeInDays, timeText } from '../../time'
import { LIKED_COMMENT, voteMark } from '../community'
import type { Cast } from './cast'
import type { SamplePost } from './sample'

/** Adds a post's comments and replies, spread over its first three days. */
export function addTalk(cast: Cast, { ago, talk = '' }: SamplePost, postId: number, dice: Dice) {
  const { community, marks } = cast.filled
  const lines = talk.trim().split('\n').filter(Boolean)
  let comment: number | undefined
  let reply: number | undefined
  lines.forEach((line, index) => {
    const [, depth = '', name = '', content = ''] = /^(-*)(.+?)：(.*)$/.exec(line) ?? []
    const isReply = depth.length > 0
    const replyId = depth.length > 1 ? reply : undefined
    const { id } = community.comments.add({
      postId,
      userId: cast.idOf(name),
      content,
      createDate: timeInDays((Math.min(ago, 3) * (index + 1)) / (lines.length + 1) - ago),
      ...(isReply && { pid: comment, replyId, toUserId: community.comments.get(replyId ?? comment ?? 0).userId }),
    })
    if (isReply) reply = id
    else comment = id
    marks.set(LIKED_COMMENT, id, cast.readers(dice, Math.floor(dice.next() ** 3 * 40)))
  })
}

/** Adds a post's poll, with votes distributed by the weights of its options. */
export function addPoll(cast: Cast, { by, poll }: SamplePost, dice: Dice): number | undefined {
  if (!poll) return undefined
  const { community, marks } = cast.filled
  const options = poll.options.split('、').map((text) => text.split(/ (?=\d+$)/))
  const { id } = community.polls.add({
    userId: cast.idOf(by),
    title: poll.title,
    options: options.map(([name = ''], code) => ({ code, name })),
    endTime: `${timeText(timeInDays(poll.open)).slice(0, 10)} 20:00`,
  })
  const eagerness = dice.integer(60, 400) / 100
  const voters = cast.readers(dice, 500)
  options.forEach(([, weight], code) =>
    marks.set(voteMark(code), id, voters.splice(0, Math.round(Number(weight) * eagerness))),
  )
  return id
}
