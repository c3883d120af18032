/**
 * Text recognition for photos of documents. If a request fails, shows an error message and returns undefined. Texts
 * that aren't recognised are undefined. In both cases, the user types them.
 */
import { callOrNotify } from '@/kit/http'
import { recognise_bank_card, recognise_id_card, recognise_licence } from '@/types/endpoints'
import type { IdCardPicture, RecognisedIdCard } from '@/types/recognition'

type Words = NonNullable<RecognisedIdCard['words_result']>

/**
 * Recognises one side (`idCardDide`) of an identity card. Returns a function that looks up a text by its printed field
 * name.
 */
export async function recogniseIdCard(imgUrl: string, idCardDide: IdCardPicture['idCardDide']) {
  const response = await callOrNotify('GET', recognise_id_card, { imgUrl, idCardDide }, { showLoading: false })
  if (!response.ok) return undefined
  const words: Words = response.data?.words_result ?? {}
  return (name: keyof Words) => words[name]?.words
}

/**
 * Formats a date as YYYY-MM-DD. On documents, dates are printed as eight digits or like 2021年5月3日. Returns `noExpiry`
 * for "长期", which means that the document doesn't expire, and undefined for a text that isn't a date.
 */
export function parseDocumentDate(text: string | undefined, noExpiry: string) {
  if (text === '长期') return noExpiry
  const [, year, month = '', day = ''] = /^(\d{4})\D?(\d{1,2})\D?(\d{1,2})\D?$/.exec(text?.trim() ?? '') ?? []
  return year && `${year}-${month.padStart(2, '0')}-${day.padStart(2, '0')}`
}
/** Business licences also use "无" for no expiry date. */
const parseLicenceDate = (text: string | undefined, noExpiry: string) =>
  text === '无' ? noExpiry : parseDocumentDate(text, noExpiry)

export async function recogniseLicence(imgUrl: string, noExpiry: string) {
  const response = await callOrNotify('GET', recognise_licence, { imgUrl }, { showLoading: false })
  if (!response.ok) return undefined
  const words = response.data?.words_result ?? {}
  const printedStart = words.有效期起始日期?.words
  const startDate = printedStart && printedStart !== '无' ? printedStart : words.核准日期?.words
  return {
    socialCreditCode: words.社会信用代码?.words,
    legalPerson: words.法人?.words,
    businessScope: words.经营范围?.words,
    socialCreditCodeExpires: parseLicenceDate(words.有效期?.words, noExpiry),
    /** Start of the validity period. Licences without a start date are valid from their approval date (核准日期). */
    socialCreditStartExpires: parseLicenceDate(startDate, noExpiry),
  }
}

export async function recogniseBankCard(imgUrl: string) {
  const response = await callOrNotify('GET', recognise_bank_card, { imgUrl }, { showLoading: false })
  return response.ok ? (response.data?.result ?? {}) : undefined
}
