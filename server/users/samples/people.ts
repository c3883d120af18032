import type { Certifications, Flag } from '../../../src/types/account'
import { Dice } from '../../dice'
import type { Account, Accounts } from '../accounts'
import { samplePeople, type SamplePerson } from './roles'

const writerNames =
  '黑胶老唐、唱片小满、雨天不出门、第二面的第一首、阿川在听、针尖上的猫、南方有台唱机、四十五转、转盘与咖啡、木木木木木、每天一张唱片、只听B面、胶木先生、海盐焦糖、隔壁老周的音响、底噪爱好者、失眠电台、橘子不甜、走音也没关系、迟到的鼓手、小镇唱片架、静电手套、半张专辑、听完再睡、阿布和他的耳机、松饼与萨克斯、封套收集者、一格电、云端散步、老式收音机、三十三又三分之一、安静一点、灰尘也是音乐、大白兔奶糖、绿灯行、唱臂很轻、没有低音炮、北纬三十度、晚风停在楼下、陈皮话梅、倒带、沙发土豆、山前有雨、内页歌词、长颈鹿听贝斯、周末清洗唱片、不插电、阿森的地下室、桂花乌龙、凌晨三点半、Mika_33rpm、needle_drop_lin、Papa Wax、vinylbunny、Otis与猫、SideB Sunday、nora.k、塔塔、hush、梦里有条河'.split(
    '、',
  )

/** Users who appear only in the community. */
const guestNames =
  '南窗唱片、唱片快讯、DJ没电了本人、顾先生的学生、沈沉舟的围巾、台下第三排、一个名字特别特别长的唱片爱好者来自很远很远的地方'.split(
    '、',
  )

const NO_BADGES: Certifications = { artistMsg: 0, entityMsg: 0, publisherMsg: 0 }
const badges: Record<string, Certifications> = {
  黑胶老唐: { entityMsg: 1 },
  阿森的地下室: { entityMsg: 1 },
  小镇唱片架: { entityMsg: 1, publisherMsg: 1 },
  迟到的鼓手: { artistMsg: 1 },
  长颈鹿听贝斯: { artistMsg: 1 },
  胶木先生: { publisherMsg: 1 },
  南窗唱片: { publisherMsg: 1 },
  DJ没电了本人: { artistMsg: 1 },
}

const magazineNames = [
  '慢板月刊',
  '唱针周报',
  '耳廓',
  '北方听音',
  '夜间频率',
  'The Gutter & Groove',
  'Half-Speed Review',
  'レコード東風',
  'La Face B',
  '城市声音志',
]

const areas =
  '浙江 杭州、四川 成都、上海 徐汇、广东 广州、福建 厦门、江苏 南京、湖北 武汉、陕西 西安、云南 昆明、辽宁 大连、山东 青岛、湖南 长沙、北京 东城、重庆 渝中'.split(
    '、',
  )

const FIRST_FAN_ID = 301
const FIRST_GUEST_ID = 801
const FIRST_MAGAZINE_ID = 901
/** Number of users who kept their default nickname. */
const UNNAMED_COUNT = 180

const avatarOf = (id: number) => `/pictures/avatar/${id}.svg`

export interface People {
  /** Users who write posts and reviews. */
  writerIds: number[]
  /** `writerIds` and the users with default nicknames, who only give scores and marks. */
  reviewerIds: number[]
  magazineIds: number[]
  guestIds: number[]
  /** The user with the phone number `SAMPLE_MOBILE`. */
  sampleUserId: number
}

function giveRole(accounts: Accounts, { mobile, nickName, isSeller, permissions }: SamplePerson): Account {
  const account = accounts.findOrCreateByMobile(mobile)
  const { id } = account
  return Object.assign(account, { nickName, avatar: avatarOf(id), supplierId: isSeller && id, ...permissions })
}

export function addSamplePeople(accounts: Accounts): People {
  const dice = new Dice('people')
  const addUser = (id: number, nickName: string, hasAvatar = true) => {
    const [provinceName, cityName] = id % 5 === 0 ? [] : areas[(id - FIRST_FAN_ID) % areas.length]!.split(' ')
    const isApiUser: Flag = nickName === '唱片快讯' ? 1 : 0
    const mobile = samplePeople.find((it) => it.nickName === nickName)?.mobile
    const account = {
      id,
      mobile,
      nickName,
      isApiUser,
      avatar: hasAvatar ? avatarOf(id) : '',
      authenticationMsg: { ...NO_BADGES, ...badges[nickName] },
      provinceName,
      cityName,
    }
    return accounts.add(account, mobile ?? `sample-${id}`).id
  }

  const writerIds = writerNames.map((name, index) => addUser(FIRST_FAN_ID + index, name, dice.withProbability(88)))
  const otherReviewerIds = Array.from({ length: UNNAMED_COUNT }, (_, index) =>
    addUser(FIRST_FAN_ID + writerNames.length + index, `乐迷${dice.integer(1000, 9999)}`, dice.withProbability(40)),
  )
  const others = {
    magazineIds: magazineNames.map((name, index) => addUser(FIRST_MAGAZINE_ID + index, name)),
    guestIds: guestNames.map((name, index) => addUser(FIRST_GUEST_ID + index, name)),
  }
  const [sampleUser] = samplePeople.map((person) => giveRole(accounts, person))
  return {
    writerIds: writerIds,
    reviewerIds: [...writerIds, ...otherReviewerIds],
    ...others,
    sampleUserId: sampleUser!.id,
  }
}
