import { ContentReviewState } from '../../../src/types/contributions'
import { MomentType, type NoteType } from '../../../src/types/moments'
import { NewsKind } from '../../../src/types/news'
import { timeInDays } from '../../time'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'
import { SEEN_COMMENT } from '../community'
import { Cast } from './cast'

interface Said {
  by: string
  /** Age in days. */
  ago: number
  text: string
  /** An earlier comment by the sample user, which this one answers. */
  after?: string
}
/** A post by the sample user under a product or an article of the given type, with the comments that it received. */
interface Note {
  under: number | 'goods'
  text: string
  photo?: string
  said: Said[]
}

const { accepted } = ContentReviewState
/** Article type of the first exploration category. */
const EXPLORATION = 2
/** Comments older than this many days have been read. */
const SEEN_SINCE = 2

const notes: Note[] = [
  {
    under: NewsKind.musicNews,
    text: '希望这次再版能把当年的海报也一起放进去。',
    said: [
      { by: '唱片小满', ago: 0.4, text: '海报有，歌词折页也有，就是预售只开两天。' },
      { by: '四十五转', ago: 1.1, text: '听说首批只压五百张。' },
    ],
  },
  {
    under: NewsKind.rankingSummary,
    text: '第三名我听了两年，每次都停在 B 面第二首。',
    said: [{ by: '胶木先生', ago: 2.3, text: '同感，那一首的小号是一遍录成的。' }],
  },
  {
    under: EXPLORATION,
    text: '《潮汐邮局》为什么要把渡船的汽笛录两遍？从一份手写的录音日志说起',
    photo: '/pictures/photo/turntable-7.svg',
    said: [
      {
        by: '黑胶老唐',
        ago: 0.2,
        after: '为什么B面听起来像换了一间屋子？',
        text: '第二面的弦乐是后来补录的，内页第三行写了录音日期，隔了整整一个冬天。',
      },
      { by: '雨天不出门', ago: 0.7, text: '照着这份单子听到第十一张，邻居来敲门，问的是唱片名字。' },
      { by: '第二面的第一首', ago: 1.4, after: '首版腰封背面的颜色更深，我晚上拍一张放上来。', text: '收到，谢谢！' },
      ...'日志的照片还有吗、汽笛是左声道先响、录音师后来去了北方、第二遍其实更近、耳机里能听见海鸥、封底写着潮位、想看完整的一页、码头现在还在、这段可以单独成文、音量开大一点'
        .split('、')
        .map((text, index) => ({ by: ['阿川在听', '只听B面'][index % 2]!, ago: 3 + index * 0.8, text: `${text}。` })),
    ],
  },
  {
    under: NewsKind.calendar,
    text: '发行那天正好是周六，可以一早去店里等。',
    said: [{ by: '每天一张唱片', ago: 1.8, text: '店里十点开门，去年排到了街角。' }],
  },
  {
    under: NewsKind.wanted,
    text: '封套旧一点没关系，盘面要能听。',
    said: [{ by: '针尖上的猫', ago: 0.9, text: '我有一张 1998 年的，A 面有一道浅痕，不跳针。' }],
  },
  {
    under: 'goods',
    text: '请问签名版和普通版的盘是同一批吗？',
    said: [{ by: '南方有台唱机', ago: 1.3, text: '同一批，只是封套多了签名。' }],
  },
]

/** Messages by others under an article and a product of the sample user. */
const messages: Record<'article' | 'goods', Omit<Said, 'after'>[]> = {
  article: [
    { by: '黑胶老唐', ago: 0.3, text: '写得真好。借出去的唱片 <回来时> 总会多一道划痕，也多一个故事。' },
    { by: '海盐焦糖', ago: 2.2, text: '我也有一张借了五年的，看完决定去要回来。' },
  ],
  goods: [
    { by: '木木木木木', ago: 0.5, text: '可以多拍一张盘面的照片吗？最好是侧光。' },
    { by: '底噪爱好者', ago: 4.1, text: '封套四角有没有磕碰？' },
  ],
}

/** Makes the sample user the seller of one of the products sold by users. */
function ownGoods({ products }: World, { writerIds, sampleUserId }: People): number {
  const { id, ...goods } = products.all().find(({ supplierId }) => supplierId === writerIds[5])!
  return products.put(id, { ...goods, supplierId: sampleUserId }).id
}

function write(
  { community }: World,
  type: NoteType,
  under: number,
  userId: number,
  { ago, text }: Pick<Said, 'ago' | 'text'>,
  url = '',
): number {
  const createDate = timeInDays(-ago)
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

/** Adds a comment on the sample user's post. With `after`, it replies to a comment by the sample user. */
function say({ community, marks }: World, postId: number, userId: number, sampleUser: number, said: Said) {
  const { ago, text: content, after } = said
  const own = after && { postId, userId: sampleUser, content: after, createDate: timeInDays(-ago - 0.5) }
  const answered = own && { pid: community.comments.add(own).id, toUserId: sampleUser }
  const { id } = community.comments.add({ postId, userId, content, createDate: timeInDays(-ago), ...answered })
  if (ago > SEEN_SINCE) marks.add(SEEN_COMMENT, id, sampleUser)
}

/** Adds comments and messages for the sample user to every list of the message centre. */
export function addReceivedWords(world: World, people: People) {
  const { sampleUserId } = people
  const { idOf } = new Cast(world, people)
  const published = world.news.all().filter(({ state }) => state === accepted)

  for (const { under, text, photo, said } of notes) {
    const note = { ago: 15, text }
    const postId =
      under === 'goods'
        ? write(world, MomentType.message, 1, sampleUserId, note)
        : write(
            world,
            MomentType.interaction,
            published.find(({ type }) => type === under)!.id,
            sampleUserId,
            note,
            photo,
          )
    for (const it of said) say(world, postId, idOf(it.by), sampleUserId, it)
  }

  const article = published.find(({ uid, type }) => uid === sampleUserId && type === EXPLORATION)!
  for (const it of messages.article) write(world, MomentType.interaction, article.id, idOf(it.by), it)
  const goods = ownGoods(world, people)
  for (const it of messages.goods) write(world, MomentType.message, goods, idOf(it.by), it)
}
