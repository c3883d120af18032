import { ContentReviewState } from '../../../src/types/contributions'
import { Dice } from '../../dice'
import { PHOTO_KINDS } from '../../pictures/draw.mjs'
import { timeInDays, timeText } from '../../time'
import type { Accounts } from '../../users/accounts'
import type { People } from '../../users/samples/people'
import type { RecordVideo } from '../videos'
import { albumSamples } from './catalogue'

const titles = [
  '《album》开箱与试听',
  '在阳台上完整听一遍《album》',
  '《album》三个版本对比',
  '翻唱《album》里最安静的一首',
  '《album》的封套为什么印反了？',
  '把《album》放给爷爷听',
  '深夜放一面《album》，不说话',
  '修好外公的唱机，第一张放《album》',
  '两分钟听完《album》的每个前奏',
  '《album》发行现场，雨很大',
]

/** Playable videos with their length in seconds: a long portrait one and two short landscape ones. */
const portraitVideo = { playUrl: '/partner/vod/deck.mp4', duration: 76 }
const landscapeVideos = ['sleeves', 'turntable'].map((name) => ({ playUrl: `/partner/vod/${name}.mp4`, duration: 9 }))

/** The sample user's unpublished videos. Published ones are generated with those of other users. */
const unpublished = [
  { recordLibraryId: 4, title: '《盐与灯塔》第一面，一镜到底', state: ContentReviewState.waiting },
  { recordLibraryId: 61, title: '小巴司机推荐的听法', state: ContentReviewState.waiting },
  {
    recordLibraryId: 13,
    title: '夜班电车上听《夜班电车》',
    state: ContentReviewState.refused,
    remarks: '画面抖动严重，请重新拍摄后提交',
  },
]

export function sampleVideos(accounts: Accounts, people: People): RecordVideo[] {
  const { nickName, avatar } = accounts.byId(people.sampleUserId)!
  const sampleUserVideos = unpublished.map((video, index) => ({
    ...video,
    id: 9001 + index,
    code: `video-own-${index + 1}`,
    uid: people.sampleUserId,
    user: { nickName, avatar },
    createDate: timeText(timeInDays(-index - 0.4)),
    browseCount: 0,
    params: {
      videoType: 2,
      videoId: `sample-${9001 + index}`,
      video: { coverURL: `/pictures/photo/turntable-${index}.svg`, ...landscapeVideos[1]! },
    },
  }))
  return [...sampleUserVideos, ...publishedVideos(accounts, people), ...relayVideos(accounts, people)]
}

/** 56 more videos for the first album, enough for several pages of the list. */
function relayVideos(accounts: Accounts, people: People): RecordVideo[] {
  const dice = new Dice('relay')
  const [{ id: recordLibraryId, title } = { id: 1, title: '' }] = albumSamples
  return Array.from({ length: 56 }, (_, index) => {
    const uid = dice.pick(people.writerIds)
    const { nickName, avatar } = accounts.byId(uid)!
    return {
      id: 9101 + index,
      recordLibraryId,
      code: `video-relay-${index + 1}`,
      uid,
      state: ContentReviewState.accepted,
      title: `《${title}》转台接力，第${index + 1}站`,
      createDate: timeText(timeInDays(-600 + index * 7 - dice.next())),
      browseCount: dice.integer(3, 39),
      user: { nickName, avatar },
      params: videoFields(dice, 9101 + index, dice.pick(PHOTO_KINDS)),
    }
  })
}

function videoFields(dice: Dice, id: number, cover?: string): RecordVideo['params'] {
  const isPortrait = dice.withProbability(30)
  return {
    videoType: isPortrait ? 1 : 2,
    videoId: `sample-${id}`,
    video: {
      coverURL: `/pictures/photo/${cover}-${id}.svg`,
      ...(isPortrait ? portraitVideo : dice.pick(landscapeVideos)),
    },
  }
}

function publishedVideos(accounts: Accounts, people: People): RecordVideo[] {
  return albumSamples.flatMap(({ id, title }) => {
    const dice = new Dice(`videos ${title}`)
    const count = id === 1 ? 10 : id % 3 === 0 ? 0 : dice.integer(1, 5)
    const covers = dice.pickMany(PHOTO_KINDS, PHOTO_KINDS.length)
    return dice.pickMany(titles, count).map((text, index) => {
      const authorId = dice.pick(people.writerIds)
      const uid = (id + index) % 8 === 0 ? people.sampleUserId : authorId
      const { nickName, avatar } = accounts.byId(uid)!
      const code = `video-${id}-${index + 1}`
      return {
        id: id * 100 + index,
        recordLibraryId: id,
        code,
        uid,
        state: ContentReviewState.accepted,
        title: text.replace('album', title),
        createDate: timeText(timeInDays(-dice.integer(1, 500) - dice.next())),
        browseCount: Math.floor(dice.next() ** 3 * 18_000) + 40,
        user: { nickName, avatar },
        params: videoFields(dice, id * 100 + index, covers[index]),
      }
    })
  })
}
