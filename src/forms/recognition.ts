/** What is read from photographed papers. Nothing where it can't be read; the user then types it. */
import { call } from '@/kit/http'
import { recognise_bank_card, recognise_id_card, recognise_licence } from '@/types/endpoints'
import type { IdCardPicture, RecognisedIdCard } from '@/types/recognition'

type Words = NonNullable<RecognisedIdCard['words_result']>

/** The words of one side of an identity card, by the names that are printed there. */
export async function readIdCard(imgUrl: string, idCardDide: IdCardPicture['idCardDide']) {
  const answer = await call('GET', recognise_id_card, { imgUrl, idCardDide })
  const words: Words = (answer.ok && answer.data?.words_result) || {}
  return (name: keyof Words) => words[name]?.words
}

/**
 * A date as year-month-day, be it in eight digits or as 2021年5月3日. A paper that is valid for good ends on the last day that
 * the form knows. What is no date has not been read.
 */
export function paperDate(text: string | undefined, forGood: string) {
  if (text === '长期') return forGood
  const [, year, month = '', day = ''] = /^(\d{4})\D?(\d{1,2})\D?(\d{1,2})\D?$/.exec(text?.trim() ?? '') ?? []
  return year && `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`
}
/** Business licences also name no end at all. */
const licenceDate = (text: string | undefined, forGood: string) => (text === '无' ? forGood : paperDate(text, forGood))

export async function readLicence(imgUrl: string, forGood: string) {
  const answer = await call('GET', recognise_licence, { imgUrl })
  const words = (answer.ok && answer.data?.words_result) || {}
  const start = words.有效期起始日期?.words
  return {
    socialCreditCode: words.社会信用代码?.words,
    legalPerson: words.法人?.words,
    businessScope: words.经营范围?.words,
    socialCreditCodeExpires: licenceDate(words.有效期?.words, forGood),
    socialCreditStartExpires: licenceDate(start && start !== '无' ? start : words.核准日期?.words, forGood),
  }
}

export async function readBankCard(imgUrl: string) {
  const answer = await call('GET', recognise_bank_card, { imgUrl })
  return answer.ok ? answer.data?.result : undefined
}
