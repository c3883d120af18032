import { Dice } from '../../dice'
import { timeInDays, dateInDays, timeText } from '../../time'
import type { People } from '../../users/samples/people'
import type { Samples } from '../../world'
import { dictionaries } from '../dictionaries'
import { LATEST as LATEST_RELEASE_DATE } from './versions'

const DAY_MS = 86_400_000

/** Price of a new copy by format, in yuan. Older pressings cost more. */
const newCopyPrices: Record<string, number> = {
  黑胶唱片LP: 240,
  黑胶套装: 560,
  黑胶EP: 150,
  CD唱片: 95,
  SACD唱片: 220,
  盒式磁带: 68,
}

const gradeText = ({ dictName, remark }: { dictName: string; remark?: string }) => `${dictName}/${remark}`

/** Adds past sales of versions, and the users who have or want them. */
export function addSampleMarket({ versionSales, marks, catalogue }: Samples, people: People) {
  const { record_score, loose_score } = dictionaries
  for (const { id, pid, fieldMap } of catalogue.records.values()) {
    const date = fieldMap.Issue_date ?? ''
    if (pid === 0 || date > dateInDays(0)) continue
    const dice = new Dice(`market ${id}`)
    const format = (JSON.parse(fieldMap.album_properties ?? '[]') as { dictName: string }[])[0]?.dictName ?? ''
    const issued = Date.parse(date)
    const years = Math.max(0, Date.parse(LATEST_RELEASE_DATE) - issued) / (365 * DAY_MS)
    const usualPrice = (newCopyPrices[format] ?? 0) * (1 + years / 22) * (0.8 + dice.next() * 0.5)
    // Digital copies are never resold, and some versions haven't been sold yet.
    const count = usualPrice === 0 || dice.withProbability(18) ? 0 : dice.integer(1, 16)
    const sales = Array.from({ length: count }, () => {
      const wear = dice.integer(0, 3)
      return {
        createDate: timeText(timeInDays(-dice.next() * Math.min(700, (Date.now() - issued) / DAY_MS))),
        recordName: gradeText(record_score[wear]!),
        coatName: gradeText(loose_score[Math.min(4, wear + dice.integer(0, 1))]!),
        price: Math.round(usualPrice * (1.15 - wear * 0.13) * (0.92 + dice.next() * 0.16)),
      }
    })
    versionSales.add(id, ...sales)
    const randomUserIds = (size: number) =>
      dice.pickMany(people.reviewerIds.slice(0, 40), 3).concat(people.reviewerIds.slice(60, 60 + size))
    marks.set('6', id, randomUserIds(Math.floor(dice.next() ** 2 * 130)))
    marks.set('7', id, randomUserIds(Math.floor(dice.next() ** 2 * 170)))
    if (dice.withProbability(4)) marks.toggle(dice.withProbability(60) ? '6' : '7', id, people.sampleUserId)
  }
}
