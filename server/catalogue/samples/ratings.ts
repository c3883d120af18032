import type { RatingBindType, Song } from '../../../src/types/catalogue'
import { Dice } from '../../dice'
import { PHOTO_KINDS } from '../../pictures/draw.mjs'
import { timeInDays, dateInDays, timeText } from '../../time'
import type { People } from '../../users/samples/people'
import type { Samples } from '../../world'
import type { Ratings } from '../ratings'
import { albumSamples } from './catalogue'
import { likingOf, reviews } from './reviews'

/** The latest ratings of the first album, the one that testers usually open first. */
const firstAlbumRatings = [
  { score: 8, text: '歌词比旋律走得更远。', isAnonymity: 1, likes: 4, pictures: 0 },
  {
    score: 9.5,
    text: '第二面的弦乐一进来，整个房间都安静了。压片很干净，底噪低到可以听见翻页。',
    isAnonymity: 0,
    likes: 36,
    pictures: 3,
  },
] as const

interface Subject {
  id: number
  bindType: RatingBindType
  texts: (typeof reviews)['music']
  songs: string[]
  /** Typical score, out of 10. */
  quality: number
  /** Start of the rating period, in days from now (negative). */
  startDay: number
}

const roundToHalf = (score: number) => Math.min(10, Math.max(1, Math.round(score * 2) / 2))
const photoUrls = (dice: Dice, count: number) =>
  dice
    .pickMany(PHOTO_KINDS, count)
    .map((kind) => `/pictures/photo/${kind}-${dice.integer(1, 400)}.svg`)
    .join(',')

function withSongs(text: string, songs: string[], dice: Dice): string {
  const songNames = dice.pickMany(songs, 2)
  return text.replaceAll('《song》', () => `《${songNames.pop() ?? songs[0]}》`)
}

export function addSampleRatings({ ratings, marks, catalogue }: Samples, people: People) {
  /** Returns `size` consecutive users, starting at a random position. */
  const randomUsers = (dice: Dice, size: number) => {
    const start = dice.integer(0, people.reviewerIds.length - size)
    return people.reviewerIds.slice(start, start + size)
  }

  /**
   * Adds ratings with text by `writers` and scores only by `silent`. Writers come last, so they are first in the lists.
   */
  function addRatings(subject: Subject, writers: number[], scoreOnlyUsers: number[], dice: Dice) {
    const unused = Object.fromEntries(
      Object.entries(subject.texts).map(([liking, texts]) => [liking, dice.pickMany(texts, texts.length)]),
    )
    const authors = [...scoreOnlyUsers.filter((uid) => !writers.includes(uid)), ...writers]
    authors.forEach((uid, index) => {
      const score = roundToHalf(subject.quality + dice.integer(-14, 10) / 10)
      const writes = index >= authors.length - writers.length
      const text = writes ? unused[likingOf(score)]?.pop() : undefined
      const rating = ratings.add({
        uid,
        bindType: subject.bindType,
        orderId: subject.id,
        score,
        evaluateText: text ? withSongs(text, subject.songs, dice) : '',
        buyShow: text && subject.bindType !== 8 && dice.withProbability(14) ? photoUrls(dice, dice.integer(1, 4)) : '',
        isAnonymity: subject.bindType !== 8 && dice.withProbability(12) ? 1 : 0,
        createDate: timeText(timeInDays(subject.startDay * (1 - (index + dice.next()) / (authors.length + 0.5)) - 0.2)),
      })
      if (text && subject.bindType !== 8)
        marks.set('3/47', rating.id, randomUsers(dice, Math.floor(dice.next() ** 3 * 60)))
    })
  }

  for (const album of albumSamples) {
    if (album.missingData?.includes('ratings') || album.date > dateInDays(0)) continue
    const dice = new Dice(`ratings ${album.title}`)
    const songs = (JSON.parse(catalogue.getRecord(album.id).fieldMap.song_List!) as Song[]).map(({ value1 }) => value1!)
    const age = Math.max(1, (Date.now() - Date.parse(album.date)) / 86_400_000)
    const subject = { songs, quality: dice.integer(76, 96) / 10, startDay: -Math.min(age, 900) }
    const isNew = age < 8
    const pressReviewCount = isNew ? dice.integer(0, 2) : album.id % 6 === 5 ? 0 : dice.integer(2, 8)
    const writers = dice.pickMany(people.writerIds, isNew ? dice.integer(2, 5) : dice.integer(6, 34))
    const scoreOnlyUsers = randomUsers(dice, isNew ? 4 : Math.floor(dice.next() ** 2 * 150))
    addRatings({ ...subject, id: album.id, bindType: 6, texts: reviews.music }, writers, scoreOnlyUsers, dice)
    addRatings(
      { ...subject, id: album.id, bindType: 8, texts: reviews.press },
      dice.pickMany(people.magazineIds, pressReviewCount),
      [],
      dice,
    )
    for (const { id } of catalogue.versionsOf(album.id).slice(0, isNew ? 0 : 3))
      addRatings(
        { ...subject, id, bindType: 9, texts: reviews.version },
        dice.pickMany(people.writerIds, dice.integer(0, 9)),
        [],
        dice,
      )
  }

  const dice = new Dice('the first record')
  firstAlbumRatings.forEach(({ score, text, isAnonymity, likes, pictures }, index) => {
    const { id } = ratings.add({
      uid: people.writerIds[index === 0 ? 5 : 0]!,
      bindType: 6,
      orderId: 1,
      score,
      evaluateText: text,
      isAnonymity,
      buyShow: photoUrls(dice, pictures),
      createDate: timeText(timeInDays(-0.9 + index * 0.5)),
    })
    marks.set('3/47', id, randomUsers(dice, likes))
  })
  addSampleUserRatings(ratings, people.sampleUserId)
}

/** Ratings by the sample user. */
const sampleUserRatings = [
  { title: '青い踏切', score: 9.5, evaluateText: '等了三年才等到补货。前奏一响，客厅就变成了 1983 年的月台。' },
  { title: '盐与灯塔', score: 9, evaluateText: '适合一个人洗碗的时候听，洗完还会多站一会儿。' },
  { title: '台风假', score: 8.5, evaluateText: '小时候真的在台风天听过这张，雨声分不清是谁的。' },
]
function addSampleUserRatings(ratings: Ratings, uid: number) {
  sampleUserRatings.forEach(({ title, score, evaluateText }, index) => {
    const orderId = albumSamples.find((it) => it.title === title)!.id
    const createDate = timeText(timeInDays(-0.6 - index))
    ratings.add({ uid, bindType: 6, orderId, score, evaluateText, buyShow: '', isAnonymity: 0, createDate })
  })
}
