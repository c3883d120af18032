import { createHash } from 'node:crypto'
import { recognise_bank_card, recognise_id_card } from '../../src/types/endpoints'
import type { RecognisedBankCard, RecognisedIdCard } from '../../src/types/recognition'
import { bank } from '../../src/utils/settlementCodes'
import type { Asked, Endpoints } from '../answer'
import { Dice } from '../chance'
import { inDays } from '../time'

const surnames = [...'林沈陈许周吴徐孙何郭']
const names = ['小满', '知秋', '一帆', '若溪', '景行', '南乔', '星河', '书言']
const places = ['310101', '330105', '440305', '110108', '510104']

/** A picture says the same each time, and every picture something of its own. Nothing can be read where its name says so. */
async function readingOf(asked: Asked<{ imgUrl: string }>): Promise<Dice | undefined> {
  const { pathname } = new URL(asked.text('imgUrl'), 'http://stand-in')
  const file = asked.world.uploads.get(pathname)
  if (!file || file.name.startsWith('unreadable')) return undefined
  return new Dice(
    createHash('sha256')
      .update(new Uint8Array(await file.arrayBuffer()))
      .digest('hex'),
  )
}

const digits = (dice: Dice, count: number) => Array.from({ length: count }, () => dice.whole(1, 9)).join('')

/** The last digit follows from the others. */
function idNumber(dice: Dice): string {
  const born = `${dice.whole(1970, 1999)}${dice.whole(10, 12)}${dice.whole(10, 28)}`
  const start = dice.of(places) + born + digits(dice, 3)
  const sum = [...start].reduce((all, digit, at) => all + Number(digit) * (2 ** (17 - at) % 11), 0)
  return start + '10X98765432'[sum % 11]
}

function front(dice: Dice): RecognisedIdCard {
  return {
    words_result: {
      姓名: { words: dice.of(surnames) + dice.of(names) },
      公民身份号码: { words: idNumber(dice) },
    },
  }
}
function back(dice: Dice): RecognisedIdCard {
  const day = (days: number) => inDays(days).replaceAll('-', '')
  const age = dice.whole(100, 3000)
  const end = dice.happens(20) ? '长期' : day(7305 - age)
  return { words_result: { 签发日期: { words: day(-age) }, 失效日期: { words: end } } }
}
function bankCard(dice: Dice): RecognisedBankCard {
  const number = `62${digits(dice, 14)}`.replace(/(\d{4})(?=\d)/g, '$1 ')
  return { result: { bank_card_number: number, bank_name: dice.of(bank()).name } }
}

/** Reads the papers that users have photographed. */
export function recognitionRoutes({ get }: Endpoints) {
  get(recognise_id_card, async (asked) => {
    const dice = await readingOf(asked)
    if (!dice) return {}
    return asked.text('idCardDide') === 'back' ? back(dice) : front(dice)
  })
  get(recognise_bank_card, async (asked) => {
    const dice = await readingOf(asked)
    return dice ? bankCard(dice) : {}
  })
}
