/** What is read from photographed papers. Nothing where it can't be read; the user then types it. */
import { call } from '@/kit/http'
import { recognise_bank_card, recognise_id_card } from '@/types/endpoints'
import type { IdCardPicture, RecognisedIdCard } from '@/types/recognition'

type Words = NonNullable<RecognisedIdCard['words_result']>

/** The words of one side of an identity card, by the names that are printed there. */
export async function readIdCard(imgUrl: string, idCardDide: IdCardPicture['idCardDide']) {
  const answer = await call('GET', recognise_id_card, { imgUrl, idCardDide })
  const words: Words = (answer.ok && answer.data?.words_result) || {}
  return (name: keyof Words) => words[name]?.words
}

/** A date in eight digits as year-month-day; a paper that is valid for good ends on the last day that the form knows. */
export const paperDate = (text: string | undefined, forGood: string) =>
  text === '长期' ? forGood : text?.replace(/^(\d{4})(\d{2})(\d{2})$/, '$1-$2-$3')

export async function readBankCard(imgUrl: string) {
  const answer = await call('GET', recognise_bank_card, { imgUrl })
  return answer.ok ? answer.data?.result : undefined
}
