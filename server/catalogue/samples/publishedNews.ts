import { ContentReviewState } from '../../../src/types/contributions'
import { MomentType } from '../../../src/types/moments'
import { NewsKind } from '../../../src/types/news'
import { Dice } from '../../dice'
import { LIKED_POST } from '../../community/community'
import { CommunityUsers } from '../../community/samples/cast'
import { PHOTO_KINDS } from '../../pictures/draw.mjs'
import { categories } from '../../shop/categories'
import { timeInDays, dateInDays, timeText } from '../../time'
import type { People } from '../../users/samples/people'
import type { World } from '../../world'
import type { ArticleFields } from '../articles'
import { dictionaries, dictItems } from '../dictionaries'

type SampleArticle = Partial<ArticleFields> & Pick<ArticleFields, 'title' | 'type'>

/** Calendar entries without a catalogue record: days from now, and titles joined by "、". */
const announcements: [days: number, titles: string][] = [
  [0, '南窗唱片的周末试听会，带一张你想听的来、《雨季练习曲》第三册公布曲目'],
  [1, '小镇唱片节公布独家再版名单'],
  [6, '七英寸俱乐部本月单曲：封套由抽签决定'],
  [13, '一套二十年没有再版的现场录音，终于有了日期'],
  [20, '码头仓库录音集第二卷'],
  [33, '冬季开盘带精选，限量三百套'],
  [52, '四支乐队合出一张双碟'],
  [61, '老式收音机里的广告歌合集'],
  [88, '海盐蓝彩胶第二批到货'],
  [117, '城市声音地图：第一站'],
  [139, '图书馆角落系列再添两张'],
]

/** Music news can have a language, a genre, both or neither. */
const musicNews: [language: string, music: string, titles: string][] = [
  [
    '普通话',
    '民谣',
    '旧码头音乐节公布第一批阵容、三张独立民谣唱片同日上架、一把借来的吉他录完了整张专辑、民谣歌手把巡演开进了书店、老录音棚搬家，带走了那面墙、这张唱片只在下雨天开售',
  ],
  [
    '粤语',
    '流行',
    '粤语流行的下半年：八张值得等的唱片、茶餐厅点唱机重新通电、一首歌的三个混音版本、夜班巴士司机的歌单成了合辑',
  ],
  ['英语', '', '压片厂的排期已经到了明年春天、黑胶销量连续第十六年增长、一家唱片店的第一万位客人、彩胶会不会影响声音'],
  ['日语', '爵士', '横滨的爵士咖啡馆出了第一张现场录音、钢琴三重奏在灯塔里录音、城市流行的母带被重新找到'],
  ['', '电子', '合成器博物馆开放试奏、一张只有底噪的唱片卖完了、地下室厂牌的十周年合辑'],
  ['', '', '音乐版权费有了新的算法、唱片博览会改在周末两天举行、快递涨价，小厂牌怎么办'],
]

/** An article without a picture. It is far down the list, so that the first rows don't look broken. */
const COVERLESS = '快递涨价，小厂牌怎么办'

/** Two titles for each category, in the order of the `deep_exploration` dictionary. */
const explorations =
  '封底的那通电话是真的、录音到一半停电之后、一间阁楼里的厂牌、他们只出七英寸、十二支话筒围着一架钢琴、为什么鼓要在走廊里录、' +
  '没有一个字的封面、把歌词印在侧标上、首版与再版之间差了什么、听出母带代数的四个地方、唱针用了一千小时以后、给唱机找一张稳的桌子、' +
  '沿着河走过五家唱片店、山城里的二楼、她说副歌是最后才写的、录完这张他去开了面馆、从一块胶饼到一张唱片、压片师傅的早班、' +
  '一卷磁带里的台风、街角叫卖声的年代表、这句歌词改了十一遍、方言里没有的那个字、一千张唱片怎么上架、怎样给唱片写一张借条'

const wantedGoods: [title: string, category: string, price: string][] = [
  ['求一只能装八十张的木箱', '唱片箱', '200'],
  ['找一台带 45 转的旧唱机', '唱机', '900'],
  ['想收一张三年前的巡演海报', '海报', '60'],
  ['求这款唱垫，颜色不限', '唱针与唱垫', '45.5'],
]

const paragraphs = [
  '消息是在周三晚上放出来的，没有海报，只有一张手写的便条。',
  '母带没有重做，只是把第二面的音量降了一点，让弦乐有地方呼吸。封套改用没有覆膜的棉纸，会旧，也应该旧。',
  '我们问了三家唱片店，答案都差不多：先听，再决定要不要等下一批。',
  '录音那天外面在修路。仔细听第二首的间奏，能听见一声很轻的敲击，他们决定把它留下来。',
  '如果你手里有更早的版本，欢迎在留言里告诉我们它的编号。',
]

const json = (value: unknown) => JSON.stringify(value)
const item = (type: 'language_other' | 'music_type', name: string) =>
  name ? json(dictItems(type, name)[0]) : undefined
const goodsCategory = (title: string) =>
  json({ cateName: title, categoryId: categories.find((it) => it.title === title)!.id })

/** Calendar entries for upcoming records, on their release date. */
function releases({ catalogue }: World): SampleArticle[] {
  const month = dateInDays(0).slice(0, 7)
  const coming = [...catalogue.records.values()].filter(
    ({ pid, fieldMap }) => pid === 0 && (fieldMap.Issue_date ?? '') >= month,
  )
  return coming.map(({ id, title, pic, fieldMap }) => ({
    type: NewsKind.calendar,
    title: `《${title}》首批黑胶到店`,
    pic,
    releaseTime: `${fieldMap.Issue_date!.replaceAll('.', '-')} 10:00:00`,
    recordLibraryId: id,
  }))
}

const otherReleases = (): SampleArticle[] =>
  announcements.flatMap(([days, titles]) =>
    titles.split('、').map((title, index) => ({
      type: NewsKind.calendar,
      title,
      releaseTime: `${dateInDays(days)} 1${index}:30:00`,
    })),
  )

const createMusicNews = (): SampleArticle[] =>
  musicNews.flatMap(([language, music, titles]) =>
    titles.split('、').map((title, index) => ({
      type: NewsKind.musicNews,
      title,
      ...(title === COVERLESS && { pic: '' }),
      languages: item('language_other', language),
      musicType: item('music_type', music),
      isAnonymous: index === 1 ? 1 : 0,
    })),
  )

const stories = (): SampleArticle[] =>
  explorations.split('、').map((title, index) => ({
    type: Number(dictionaries.deep_exploration[Math.floor(index / 2)]!.dictValue),
    title,
  }))

function createWantedPosts({ catalogue }: World): SampleArticle[] {
  const dice = new Dice('wanted records')
  const albums = dice.pickMany(
    [...catalogue.records.values()].filter(({ pid, fieldMap }) => pid === 0 && fieldMap.Issue_date! < dateInDays(-400)),
    14,
  )
  const records = albums.map(({ id, title, pic }, index) => ({
    purchaseType: 1,
    title: `求购《${title}》${['首版', '品相 VG 以上', '带侧标', ''][index % 4]}`,
    pic,
    recordLibraryId: id,
    productCategory: goodsCategory(['LP', 'CD', 'EP与单曲', '盒式磁带'][index % 4]!),
    idealPrice: String(dice.integer(6, 60) * 10),
  }))
  const others = wantedGoods.map(([title, category, idealPrice]) => ({
    purchaseType: 2,
    title,
    productCategory: goodsCategory(category),
    idealPrice,
  }))
  return [...records, ...others].map((it) => ({ ...it, type: NewsKind.wanted }))
}

/** Comments on the first release in the calendar. */
const notes: [by: string, text: string, photos?: string][] = [
  ['唱片小满', '外面套一层，里面放一包干燥剂。'],
  ['南方有台唱机', '棉纸封套在回南天怎么办？'],
  ['针尖上的猫', '音量 a < b 的时候我更喜欢 b，这次反过来了。'],
  ['四十五转', '排期表上写的是周六，店里说周五晚上就能拿。'],
  ['胶木先生', '第一面比数字版慢了两秒，不是错觉。'],
  ['老式收音机', '等了很久，终于。'],
  ['黑胶老唐', '店里订了四十张。对着窗看，真的有雾。', '/pictures/photo/turntable-31.svg,/pictures/photo/shelf-32.svg'],
]

function addNotes(world: World, people: People, under: number) {
  const { idByName, randomReaderIds } = new CommunityUsers(world, people)
  const dice = new Dice('notes')
  notes.forEach(([by, content, url = ''], index) => {
    const views = dice.integer(40, 1400)
    const { id } = world.community.posts.add({
      type: MomentType.articleNote,
      subjectId: under,
      content,
      url,
      userId: idByName(by),
      createDate: timeInDays((index - notes.length) / 4),
      views,
      starIds: [],
      productIds: [],
    })
    world.marks.set(LIKED_POST, id, randomReaderIds(dice, Math.floor(views / 10)))
  })
}

/** Adds the articles by other users: the release calendar, music news, explorations and wanted posts. */
export function addPublishedArticles(world: World, people: People) {
  const dice = new Dice('published news')
  const articles = [
    ...releases(world),
    ...otherReleases(),
    ...createMusicNews(),
    ...stories(),
    ...createWantedPosts(world),
  ]
  const ids = articles.map((article, index) => {
    const author = world.accounts.byId(dice.pick(people.writerIds))!
    const createDate = timeText(timeInDays(-0.2 - index * 0.4))
    const photo = `/pictures/photo/${dice.pick(PHOTO_KINDS)}-${300 + index}.svg`
    const [first, ...others] = dice.pickMany(paragraphs, 3).map((text) => `<p>${text}</p>`)
    return world.news.add({
      state: ContentReviewState.accepted,
      pic: photo,
      createDate,
      browseCount: dice.integer(20, 3000),
      details: `${first}<p><img src="${article.pic || photo}" alt=""></p>${others.join('')}`,
      uid: author.id,
      user: { id: author.id, nickName: author.nickName },
      ...article,
    }).id
  })
  addNotes(world, people, ids[0]!)
}
