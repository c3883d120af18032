import { poll_list, poll_save, poll_vote } from '../../src/types/endpoints'
import type { PollOption } from '../../src/types/moments'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { hasEnded, type Poll, votedFor, votersOf } from './community'
import { pollRow } from './momentRows'

function draftOf(asked: Asked): Poll {
  const title = asked.text('title').trim()
  const endTime = asked.text('endTime')
  const options = (asked.json<PollOption[]>('optionJson') ?? []).map(({ code, name }) => ({ code, name }))
  if (!title) throw new Refusal('请输入投票标题')
  if (!/^\d{4}-\d\d?-\d\d? \d\d?:\d\d/.test(endTime)) throw new Refusal('请选择投票截止日期')
  if (options.length < 2) throw new Refusal('投票必须超过2个选项')
  return { userId: asked.signedIn().id, title, endTime, options }
}

/** Creates a poll, or changes one that hasn't been published yet. */
function save(asked: Asked) {
  const { polls, posts } = asked.world.community
  const draft = draftOf(asked)
  const id = asked.number('id')
  if (!id) return pollRow(asked, polls.add(draft))
  if (polls.get(id).userId !== draft.userId) throw new Refusal('只能修改自己发起的投票')
  if (posts.all().some(({ pollId }) => pollId === id)) throw new Refusal('投票已经发布，不能修改')
  return pollRow(asked, polls.put(id, draft))
}

function vote(asked: Asked) {
  const { community, marks } = asked.world
  const user = asked.signedIn().id
  const poll = community.polls.get(asked.number('pollId'))
  const code = asked.number('pollOptionCode', -1)
  if (hasEnded(poll)) throw new Refusal('投票已结束')
  if (votersOf(poll, marks).includes(user)) throw new Refusal('您已经投过票了')
  if (!poll.options.some((option) => option.code === code)) throw new Refusal('该选项不存在')
  marks.add(votedFor(code), poll.id, user)
  return pollRow(asked, poll)
}

export function pollRoutes({ get, post }: Endpoints) {
  post(poll_save, save)
  post(poll_vote, vote)
  get(poll_list, (asked) => {
    const { community, marks } = asked.world
    const rows = community.posts.all().flatMap(({ id: momentsId, pollId }) => {
      const poll = community.polls.find(pollId)
      if (!poll?.title.includes(asked.text('search').trim())) return []
      return { id: poll.id, title: poll.title, participantsNO: votersOf(poll, marks).length, momentsId }
    })
    return asked.page(rows.sort((a, b) => b.participantsNO - a.participantsNO))
  })
}
