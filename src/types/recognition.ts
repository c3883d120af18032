/** Texts recognised in the photo of a document. The keys are the labels printed on the document. */
export interface RecognisedDocument<Name extends string> {
  words_result?: Partial<Record<Name, { words?: string }>>
}
export type RecognisedIdCard = RecognisedDocument<'姓名' | '公民身份号码' | '签发日期' | '失效日期'>
/** Business licence. Dates are formatted like 2021年5月3日. */
export type RecognisedLicence = RecognisedDocument<
  '社会信用代码' | '法人' | '经营范围' | '有效期' | '有效期起始日期' | '核准日期'
>

export interface RecognisedBankCard {
  result?: { bank_card_number?: string; bank_name?: string }
}

export type IdCardPicture = {
  imgUrl: string
  /** `front` is the side with the portrait, `back` the side with the emblem. The spelling is the server's. */
  idCardDide: 'front' | 'back'
}
