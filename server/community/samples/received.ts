import { ContentReviewState } from '../../../src/types/contributions'
import { MomentType, type NoteType } from '../../../src/types/moments'
import { NewsKind } from '../../../src/types/news'
import { timeInDays } from '../../time'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'
import { SEEN_COMMENT } from '../community'
import { CommunityUsers } from './cast'

interface ReceivedComment {
  author: string
  daysAgo: number
  text: string
  /** An earlier comment by the sample user, to which this one replies. */
  ownComment?: string
}
/** A post by the sample user under a product or an article of the given type, with the comments that it received. */
interface SampleNote {
  subject: number | 'goods'
  text: string
  photo?: string
  comments: ReceivedComment[]
}

const { accepted } = ContentReviewState
/** Article type of the first exploration category. */
const EXPLORATION_TYPE = 2
/** Comments older than this many days have been read. */
const READ_AFTER_DAYS = 2

const notes: SampleNote[] = [
  {
    subject: NewsKind.musicNews,
    text: '希望这次再版能把当年的海报也一起放进去。',
    comments: [
      { author: '唱片小满', daysAgo: 0.4, text: '海报有，歌词折页也有，就是预售只开两天。' },
      { author: '四十五转', daysAgo: 1.1, text: '听说首批只压五百张。' },
    ],
  },
  {
    subject: NewsKind.rankingSummary,
    text: '第三名我听了两年，每次都停在 B 面第二首。',
    comments: [{ author: '胶木先生', daysAgo: 2.3, text: '同感，那一首的小号是一遍录成的。' }],
  },
  {
    subject: EXPLORATION_TYPE,
    text: '《潮汐邮局》为什么要把渡船的汽笛录两遍？从一份手写的录音日志说起',
    photo: '/pictures/photo/turntable-7.svg',
    comments: [
      {
        author: '黑胶老唐',
        daysAgo: 0.2,
        ownComment: '为什么B面听起来像换了一间屋子？',
        text: '第二面的弦乐是后来补录的，内页第三行写了录音日期，隔了整整一个冬天。',
      },
      { author: '雨天不出门', daysAgo: 0.7, text: '照着这份单子听到第十一张，邻居来敲门，问的是唱片名字。' },
      {
        author: '第二面的第一首',
        daysAgo: 1.4,
        ownComment: '首版腰封背面的颜色更深，我晚上拍一张放上来。',
        text: '收到，谢谢！',
      },
      ...'日志的照片还有吗、汽笛是左声道先响、录音师后来去了北方、第二遍其实更近、耳机里能听见海鸥、封底写着潮位、想看完整的一页、码头现在还在、这段可以单独成文、音量开大一点'
        .split('、')
        .map((text, index) => ({
          author: ['阿川在听', '只听B面'][index % 2]!,
          daysAgo: 3 + index * 0.8,
          text: `${text}。`,
        })),
    ],
  },
  {
    subject: NewsKind.calendar,
    text: '发行那天正好是周六，可以一早去店里等。',
    comments: [{ author: '每天一张唱片', daysAgo: 1.8, text: '店里十点开门，去年排到了街角。' }],
  },
  {
    subject: NewsKind.wanted,
    text: '封套旧一点没关系，盘面要能听。',
    comments: [{ author: '针尖上的猫', daysAgo: 0.9, text: '我有一张 1998 年的，A 面有一道浅痕，不跳针。' }],
  },
  {
    subject: 'goods',
    text: '请问签名版和普通版的盘是同一批吗？',
    comments: [{ author: '南方有台唱机', daysAgo: 1.3, text: '同一批，只是封套多了签名。' }],
  },
]

/** Messages by others under an article and a product of the sample user. */
const messages: Record<'article' | 'goods', Omit<ReceivedComment, 'ownComment'>[]> = {
  article: [
    { author: '黑胶老唐', daysAgo: 0.3, text: '写得真好。借出去的唱片 <回来时> 总会多一道划痕，也多一个故事。' },
    { author: '海盐焦糖', daysAgo: 2.2, text: '我也有一张借了五年的，看完决定去要回来。' },
  ],
  goods: [
    { author: '木木木木木', daysAgo: 0.5, text: '可以多拍一张盘面的照片吗？最好是侧光。' },
    { author: '底噪爱好者', daysAgo: 4.1, text: '封套四角有没有磕碰？' },
  ],
}

/** Makes the sample user the seller of one of the products sold by users. */
function addOwnProduct({ products }: World, { writerIds, sampleUserId }: People): number {
  const { id, ...goods } = products.all().find(({ supplierId }) => supplierId === writerIds[5])!
  return products.put(id, { ...goods, supplierId: sampleUserId }).id
}

function addMessage(
  { community }: World,
  type: NoteType,
  under: number,
  userId: number,
  { daysAgo, text }: Pick<ReceivedComment, 'daysAgo' | 'text'>,
  url = '',
): number {
  const createDate = timeInDays(-daysAgo)
  const words = {
    type,
    subjectId: under,
    userId,
    content: text,
    url,
    createDate,
    views: 12,
    starIds: [],
    productIds: [],
  }
  return community.posts.add(words).id
}

/** Adds a comment on the sample user's post. With `ownComment`, it replies to a comment by the sample user. */
function addComment(
  { community, marks }: World,
  postId: number,
  userId: number,
  sampleUser: number,
  received: ReceivedComment,
) {
  const { daysAgo, text: content, ownComment } = received
  const ownFields = ownComment && {
    postId,
    userId: sampleUser,
    content: ownComment,
    createDate: timeInDays(-daysAgo - 0.5),
  }
  const replyFields = ownFields && { pid: community.comments.add(ownFields).id, toUserId: sampleUser }
  const { id } = community.comments.add({ postId, userId, content, createDate: timeInDays(-daysAgo), ...replyFields })
  if (daysAgo > READ_AFTER_DAYS) marks.add(SEEN_COMMENT, id, sampleUser)
}

/** Adds comments and messages for the sample user to every list of the message centre. */
export function addReceivedComments(world: World, people: People) {
  const { sampleUserId } = people
  const { idByName } = new CommunityUsers(world, people)
  const publishedArticles = world.news.all().filter(({ state }) => state === accepted)

  for (const { subject, text, photo, comments } of notes) {
    const note = { daysAgo: 15, text }
    const postId =
      subject === 'goods'
        ? addMessage(world, MomentType.productNote, 1, sampleUserId, note)
        : addMessage(
            world,
            MomentType.articleNote,
            publishedArticles.find(({ type }) => type === subject)!.id,
            sampleUserId,
            note,
            photo,
          )
    for (const it of comments) addComment(world, postId, idByName(it.author), sampleUserId, it)
  }

  const article = publishedArticles.find(({ uid, type }) => uid === sampleUserId && type === EXPLORATION_TYPE)!
  for (const it of messages.article) addMessage(world, MomentType.articleNote, article.id, idByName(it.author), it)
  const goods = addOwnProduct(world, people)
  for (const it of messages.goods) addMessage(world, MomentType.productNote, goods, idByName(it.author), it)
}
