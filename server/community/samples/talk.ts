import type { Dice } from '../../dice'
import { timeInDays, timeText } from '../../time'
import { LIKED_COMMENT, voteMark } from '../community'
import type { CommunityUsers } from './cast'
import type { SamplePost } from './sample'

/** Adds a post's comments and replies, spread over its first three days. */
export function addComments(cast: CommunityUsers, { daysAgo, comments = '' }: SamplePost, postId: number, dice: Dice) {
  const { community, marks } = cast.samples
  const lines = comments.trim().split('\n').filter(Boolean)
  let comment: number | undefined
  let reply: number | undefined
  lines.forEach((line, index) => {
    const [, depth = '', name = '', content = ''] = /^(-*)(.+?)：(.*)$/.exec(line) ?? []
    const isReply = depth.length > 0
    const replyId = depth.length > 1 ? reply : undefined
    const { id } = community.comments.add({
      postId,
      userId: cast.idByName(name),
      content,
      createDate: timeInDays((Math.min(daysAgo, 3) * (index + 1)) / (lines.length + 1) - daysAgo),
      ...(isReply && { pid: comment, replyId, toUserId: community.comments.get(replyId ?? comment ?? 0).userId }),
    })
    if (isReply) reply = id
    else comment = id
    marks.set(LIKED_COMMENT, id, cast.randomReaderIds(dice, Math.floor(dice.next() ** 3 * 40)))
  })
}

/** Adds a post's poll, with votes distributed by the weights of its options. */
export function addPoll(cast: CommunityUsers, { author, poll }: SamplePost, dice: Dice): number | undefined {
  if (!poll) return undefined
  const { community, marks } = cast.samples
  const options = poll.options.split('、').map((text) => text.split(/ (?=\d+$)/))
  const { id } = community.polls.add({
    userId: cast.idByName(author),
    title: poll.title,
    options: options.map(([name = ''], code) => ({ code, name })),
    endTime: `${timeText(timeInDays(poll.daysOpen)).slice(0, 10)} 20:00`,
  })
  const votesPerWeight = dice.integer(60, 400) / 100
  const voters = cast.randomReaderIds(dice, 500)
  options.forEach(([, weight], code) =>
    marks.set(voteMark(code), id, voters.splice(0, Math.round(Number(weight) * votesPerWeight))),
  )
  return id
}
