import type { MaterialVideo } from '../../../src/types/catalogue'
import { Dice } from '../../chance'
import { PHOTO_KINDS } from '../../pictures/draw.mjs'
import { fromNow, timeText } from '../../time'
import type { Accounts } from '../../users/accounts'
import type { People } from '../../users/samples/people'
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

export interface RecordVideo extends MaterialVideo {
  recordLibraryId: number
}

/** Videos about records; every third record has none yet, and one has more than a page. */
export function sampleVideos(accounts: Accounts, people: People): RecordVideo[] {
  return albumSamples.flatMap(({ id, title }) => {
    const dice = new Dice(`videos ${title}`)
    const count = id === 1 ? 10 : id % 3 === 0 ? 0 : dice.whole(1, 5)
    const covers = dice.some(PHOTO_KINDS, PHOTO_KINDS.length)
    return dice.some(titles, count).map((text, index) => {
      const { nickName, avatar } = accounts.byId(dice.of(people.fans))!
      const code = `video-${id}-${index + 1}`
      return {
        id: id * 100 + index,
        recordLibraryId: id,
        code,
        title: text.replace('album', title),
        createDate: timeText(fromNow(-dice.whole(1, 500) - dice.next())),
        browseCount: Math.floor(dice.next() ** 3 * 18_000) + 40,
        user: { nickName, avatar },
        params: {
          videoType: dice.happens(30) ? 1 : 2,
          video: {
            coverURL: `/pictures/photo/${covers[index]}-${id * 10 + index}.svg`,
            duration: dice.whole(35, 900),
            playUrl: '',
          },
        },
      }
    })
  })
}
