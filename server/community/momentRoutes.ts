import { isPostType } from '../../src/community/postKinds'
import {
  moments_collected,
  moments_delete,
  moments_info,
  moments_list,
  moments_page,
  moments_save,
  shield_save,
  tree_list,
} from '../../src/types/endpoints'
import { type MomentDraft, MomentType } from '../../src/types/moments'
import { MAX_TEXT_LENGTH } from '../../src/utils/texts'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { COLLECTED_POST, HIDDEN_POST, type StoredMoment } from './community'
import { filterMoments } from './momentFilters'
import { toMomentResponse } from './momentResponses'
import { listNotesAndMarkSeen } from './received'
import { categories } from './categories'

/** Whether the HTML contains text or a picture. An empty rich-text editor submits tags, too. */
const hasContent = (html: string) => /<img/i.test(html) || html.replace(/<[^<>]*>|&nbsp;|\s/g, '') !== ''

/** Returns the poll's id. Throws if the poll belongs to another user or was already published in a post. */
function checkPoll({ world: { community } }: ApiRequest, authorId: number, id: number) {
  if (community.polls.get(id).userId !== authorId) throw new ApiError('只能使用自己发起的投票')
  if (community.posts.all().some(({ pollId }) => pollId === id)) throw new ApiError('该投票已经发布过了')
  return id
}

/** Notes belong to an article or a product (`subjectId`). Moments of all other types have a category (`treeId`). */
function readTypeAndSubject(request: ApiRequest, type: number): Pick<StoredMoment, 'type' | 'treeId' | 'subjectId'> {
  const { news, products } = request.world
  const subjectId = request.number('productIds')
  if (type === MomentType.articleNote && news.find(subjectId)) return { type, subjectId }
  if (type === MomentType.productNote && products.find(subjectId)) return { type, subjectId }
  if (!isPostType(type)) throw new ApiError('该内容不存在或已删除')
  const treeId = request.number('treeId')
  if (!categories.some(({ id }) => id === treeId)) throw new ApiError('请选择合适的动态类型')
  return { type, treeId }
}

function saveMoment(request: ApiRequest) {
  const { community, catalogue } = request.world
  const userId = request.requireUser().id
  const readField = <Name extends keyof MomentDraft>(name: Name) => request.json<MomentDraft[Name]>(name)
  const content = request.text('content')
  if (content.length > MAX_TEXT_LENGTH) throw new ApiError('内容太长，请分成几篇发布')
  if (!hasContent(content)) throw new ApiError('请输入内容')
  const products = readField('productsList') ?? []
  if (products.length > 3) throw new ApiError('最多可添加3个商品')
  const topicId = request.number('dialogueId')
  const pollId = request.number('pollId')
  const recordId = Number(readField('recordLibrary')?.id ?? 0)
  community.posts.add({
    ...readTypeAndSubject(request, request.number('type')),
    content,
    url: request.text('url'),
    userId,
    createDate: new Date(),
    views: 0,
    topicId: topicId ? community.topics.get(topicId).id : undefined,
    pollId: pollId ? checkPoll(request, userId, pollId) : undefined,
    recordId: recordId ? catalogue.getRecord(recordId).id : undefined,
    starIds: (readField('singerStarIds') ?? []).map((id) => catalogue.getArtist(Number(id)).id),
    productIds: products.map(({ productId }) => productId),
  })
  return null
}

export function momentRoutes({ get, post }: Endpoints) {
  get(moments_list, (request) => {
    // With `isNews` or `isProduct`: notes that others have written under the user's articles or products.
    if (request.flag('isNews')) return listNotesAndMarkSeen(request, MomentType.articleNote)
    if (request.flag('isProduct')) return listNotesAndMarkSeen(request, MomentType.productNote)
    return request.paginate(filterMoments(request)).map((it) => toMomentResponse(request, it))
  })
  get(moments_page, (request) => {
    const moments = filterMoments(request)
    return { list: request.paginate(moments).map((it) => toMomentResponse(request, it)), total: moments.length }
  })
  // Collections are private, so the user id in the request is ignored.
  get(moments_collected, (request) => {
    const { community, marks } = request.world
    const type = request.number('type')
    const collected = marks
      .markedBy(COLLECTED_POST, request.requireUser().id)
      .flatMap((id) => community.posts.find(id) ?? [])
      .filter((it) => !type || it.type === type)
    return request.paginate(collected).map((it) => toMomentResponse(request, it))
  })
  // Every request counts as a view.
  get(moments_info, (request) => {
    const { posts } = request.world.community
    const { id, ...moment } = posts.get(request.number('id'))
    return toMomentResponse(request, posts.put(id, { ...moment, views: moment.views + 1 }))
  })
  post(moments_save, saveMoment)
  post(moments_delete, (request) => {
    const { community, news } = request.world
    const { id, type, userId, subjectId } = community.posts.get(request.number('id'))
    // Authors of articles can also delete the notes under them.
    const articleAuthorId = type === MomentType.articleNote ? news.find(subjectId)?.uid : undefined
    if (![userId, articleAuthorId].includes(request.requireUser().id)) throw new ApiError('只能删除自己的动态')
    community.removePost(id)
    return null
  })
  post(shield_save, (request) => {
    const { community, marks } = request.world
    marks.add(HIDDEN_POST, community.posts.get(request.number('momentsId')).id, request.requireUser().id)
    return null
  })
  get(tree_list, () => categories)
}
