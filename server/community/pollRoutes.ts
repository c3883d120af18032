import { poll_list, poll_save, poll_vote } from '../../src/types/endpoints'
import type { PollOption } from '../../src/types/moments'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { hasEnded, type Poll, voteMark, votersOf } from './community'
import { toPollResponse } from './momentResponses'

function readPoll(request: ApiRequest): Poll {
  const title = request.text('title').trim()
  const endTime = request.text('endTime')
  const options = (request.json<PollOption[]>('optionJson') ?? []).map(({ code, name }) => ({ code, name }))
  if (!title) throw new ApiError('请输入投票标题')
  if (!/^\d{4}-\d\d?-\d\d? \d\d?:\d\d/.test(endTime)) throw new ApiError('请选择投票截止日期')
  if (options.length < 2) throw new ApiError('投票必须超过2个选项')
  return { userId: request.requireUser().id, title, endTime, options }
}

/** Creates a poll, or changes one that hasn't been published yet. */
function savePoll(request: ApiRequest) {
  const { polls, posts } = request.world.community
  const draft = readPoll(request)
  const id = request.number('id')
  if (!id) return toPollResponse(request, polls.add(draft))
  if (polls.get(id).userId !== draft.userId) throw new ApiError('只能修改自己发起的投票')
  if (posts.all().some(({ pollId }) => pollId === id)) throw new ApiError('投票已经发布，不能修改')
  return toPollResponse(request, polls.put(id, draft))
}

/** Stands for a missing option code. Codes start at 0. */
const NO_OPTION = -1

function vote(request: ApiRequest) {
  const { community, marks } = request.world
  const userId = request.requireUser().id
  const poll = community.polls.get(request.number('pollId'))
  const code = request.number('pollOptionCode', NO_OPTION)
  if (hasEnded(poll)) throw new ApiError('投票已结束')
  if (votersOf(poll, marks).includes(userId)) throw new ApiError('您已经投过票了')
  if (!poll.options.some((option) => option.code === code)) throw new ApiError('该选项不存在')
  marks.add(voteMark(code), poll.id, userId)
  return toPollResponse(request, poll)
}

export function pollRoutes({ get, post }: Endpoints) {
  post(poll_save, savePoll)
  post(poll_vote, vote)
  get(poll_list, (request) => {
    const { community, marks } = request.world
    const publishedPolls = community.posts.all().flatMap(({ id: momentsId, pollId }) => {
      const poll = community.polls.find(pollId)
      if (!poll?.title.includes(request.text('search').trim())) return []
      return { id: poll.id, title: poll.title, participantsNO: votersOf(poll, marks).length, momentsId }
    })
    return request.paginate(publishedPolls.sort((a, b) => b.participantsNO - a.participantsNO))
  })
}
