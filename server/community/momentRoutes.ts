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
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { COLLECTED_POST, HIDDEN_POST, type Post } from './community'
import { wantedMoments } from './momentFilters'
import { momentRow } from './momentRows'
import { listMessages } from './received'
import { categories } from './categories'

/** An emptied editor still submits its tags, so only text and pictures count. */
const hasContent = (html: string) => /<img/i.test(html) || html.replace(/<[^<>]*>|&nbsp;|\s/g, '') !== ''

/** Users can attach only their own polls, and each poll to one post. */
function pollFor({ world: { community } }: Asked, author: number, id: number) {
  if (community.polls.get(id).userId !== author) throw new Refusal('只能使用自己发起的投票')
  if (community.posts.all().some(({ pollId }) => pollId === id)) throw new Refusal('该投票已经发布过了')
  return id
}

/** Posts and questions have a category; notes belong to an article and messages to a product. */
function placeOf(asked: Asked, type: number): Pick<Post, 'type' | 'treeId' | 'under'> {
  const { news, products } = asked.world
  const under = asked.number('productIds')
  if (type === MomentType.interaction && news.find(under)) return { type, under }
  if (type === MomentType.message && products.find(under)) return { type, under }
  if (!isPostType(type)) throw new Refusal('该内容不存在或已删除')
  const treeId = asked.number('treeId')
  if (!categories.some(({ id }) => id === treeId)) throw new Refusal('请选择合适的动态类型')
  return { type, treeId }
}

function save(asked: Asked) {
  const { community, catalogue } = asked.world
  const userId = asked.signedIn().id
  const draft = <Name extends keyof MomentDraft>(name: Name) => asked.json<MomentDraft[Name]>(name)
  const content = asked.text('content')
  if (content.length > MAX_TEXT_LENGTH) throw new Refusal('内容太长，请分成几篇发布')
  if (!hasContent(content)) throw new Refusal('请输入内容')
  const products = draft('productsList') ?? []
  if (products.length > 3) throw new Refusal('最多可添加3个商品')
  const [topic, poll, record] = [
    asked.number('dialogueId'),
    asked.number('pollId'),
    Number(draft('recordLibrary')?.id ?? 0),
  ]
  community.posts.add({
    ...placeOf(asked, asked.number('type')),
    content,
    url: asked.text('url'),
    userId,
    createDate: new Date(),
    views: 0,
    topicId: topic ? community.topics.get(topic).id : undefined,
    pollId: poll ? pollFor(asked, userId, poll) : undefined,
    recordId: record ? catalogue.record(record).id : undefined,
    starIds: (draft('singerStarIds') ?? []).map((id) => catalogue.artist(Number(id)).id),
    productIds: products.map(({ productId }) => productId),
  })
  return null
}

export function momentRoutes({ get, post }: Endpoints) {
  get(moments_list, (asked) => {
    if (asked.flag('isNews')) return listMessages(asked, MomentType.interaction)
    if (asked.flag('isProduct')) return listMessages(asked, MomentType.message)
    return asked.page(wantedMoments(asked)).map((it) => momentRow(asked, it))
  })
  get(moments_page, (asked) => {
    const found = wantedMoments(asked)
    return { list: asked.page(found).map((it) => momentRow(asked, it)), total: found.length }
  })
  // Collections are private, so the user id in the request is ignored.
  get(moments_collected, (asked) => {
    const { community, marks } = asked.world
    const type = asked.number('type')
    const collected = marks
      .marked(COLLECTED_POST, asked.signedIn().id)
      .flatMap((id) => community.posts.find(id) ?? [])
      .filter((it) => !type || it.type === type)
    return asked.page(collected).map((it) => momentRow(asked, it))
  })
  get(moments_info, (asked) => {
    const { posts } = asked.world.community
    const { id, ...opened } = posts.get(asked.number('id'))
    return momentRow(asked, posts.put(id, { ...opened, views: opened.views + 1 }))
  })
  post(moments_save, save)
  post(moments_delete, (asked) => {
    const { community, news } = asked.world
    const { id, type, userId, under } = community.posts.get(asked.number('id'))
    // Authors of articles can also delete the notes under them.
    const host = type === MomentType.interaction ? news.find(under)?.uid : undefined
    if (![userId, host].includes(asked.signedIn().id)) throw new Refusal('只能删除自己的动态')
    community.removePost(id)
    return null
  })
  post(shield_save, (asked) => {
    const { community, marks } = asked.world
    marks.add(HIDDEN_POST, community.posts.get(asked.number('momentsId')).id, asked.signedIn().id)
    return null
  })
  get(tree_list, () => categories)
}
