import { createHash } from 'node:crypto'
import { recognise_bank_card, recognise_id_card, recognise_licence } from '../../src/types/endpoints'
import type { RecognisedBankCard, RecognisedIdCard, RecognisedLicence } from '../../src/types/recognition'
import { bank } from '../../src/utils/settlementCodes'
import type { ApiRequest, Endpoints } from '../endpoints'
import { Dice } from '../dice'
import { dateInDays } from '../time'

const surnames = [...'林沈陈许周吴徐孙何郭']
const givenNames = ['小满', '知秋', '一帆', '若溪', '景行', '南乔', '星河', '书言']
const regionCodes = ['310101', '330105', '440305', '110108', '510104']

/** Identity cards and licences are valid for 20 years. */
const VALIDITY_DAYS = 7305

/**
 * Returns a random generator that is seeded with the uploaded picture, so that the same picture always gives the same
 * result. Returns undefined if the user hasn't uploaded the picture, or if its file name starts with "unreadable",
 * which is for testing.
 */
async function createPictureDice(request: ApiRequest<{ imgUrl: string }>): Promise<Dice | undefined> {
  const { pathname } = new URL(request.text('imgUrl'), 'http://stand-in')
  const { file, ownerId } = request.world.uploads.get(pathname) ?? {}
  if (!file || ownerId !== request.requireUser().id || file.name.startsWith('unreadable')) return undefined
  return new Dice(
    createHash('sha256')
      .update(new Uint8Array(await file.arrayBuffer()))
      .digest('hex'),
  )
}

const digits = (dice: Dice, count: number) => Array.from({ length: count }, () => dice.integer(1, 9)).join('')

/** Random identity card number with a valid check digit. */
function idNumber(dice: Dice): string {
  const birthDate = `${dice.integer(1970, 1999)}${dice.integer(10, 12)}${dice.integer(10, 28)}`
  const firstDigits = dice.pick(regionCodes) + birthDate + digits(dice, 3)
  const checksum = [...firstDigits].reduce((sum, digit, index) => sum + Number(digit) * (2 ** (17 - index) % 11), 0)
  return firstDigits + '10X98765432'[checksum % 11]
}

function idCardFront(dice: Dice): RecognisedIdCard {
  return {
    words_result: {
      姓名: { words: dice.pick(surnames) + dice.pick(givenNames) },
      公民身份号码: { words: idNumber(dice) },
    },
  }
}
function idCardBack(dice: Dice): RecognisedIdCard {
  const compactDate = (days: number) => dateInDays(days).replaceAll('-', '')
  const ageInDays = dice.integer(100, 3000)
  const end = dice.withProbability(20) ? '长期' : compactDate(VALIDITY_DAYS - ageInDays)
  return { words_result: { 签发日期: { words: compactDate(-ageInDays) }, 失效日期: { words: end } } }
}
function bankCard(dice: Dice): RecognisedBankCard {
  const number = `62${digits(dice, 14)}`.replace(/(\d{4})(?=\d)/g, '$1 ')
  return { result: { bank_card_number: number, bank_name: dice.pick(bank()).name } }
}

const chineseDate = (date: string) => date.replace(/^(\d+)-0?(\d+)-0?(\d+)$/, '$1年$2月$3日')
function licence(dice: Dice): RecognisedLicence {
  const ageInDays = dice.integer(100, 3000)
  const end = dice.withProbability(50) ? '长期' : chineseDate(dateInDays(VALIDITY_DAYS - ageInDays))
  return {
    words_result: {
      社会信用代码: { words: `92330105MA2K${digits(dice, 6)}` },
      法人: { words: dice.pick(surnames) + dice.pick(givenNames) },
      经营范围: { words: '唱片、音像制品与图书的零售；二手唱片寄售' },
      有效期: { words: end },
      有效期起始日期: { words: dice.withProbability(50) ? '无' : chineseDate(dateInDays(-ageInDays)) },
      核准日期: { words: chineseDate(dateInDays(-ageInDays)) },
    },
  }
}

export function recognitionRoutes({ get }: Endpoints) {
  get(recognise_id_card, async (request) => {
    const dice = await createPictureDice(request)
    if (!dice) return {}
    return request.text('idCardDide') === 'back' ? idCardBack(dice) : idCardFront(dice)
  })
  get(recognise_licence, async (request) => {
    const dice = await createPictureDice(request)
    return dice ? licence(dice) : {}
  })
  get(recognise_bank_card, async (request) => {
    const dice = await createPictureDice(request)
    return dice ? bankCard(dice) : {}
  })
}
