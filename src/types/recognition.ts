/** What the text recognition has read from a picture, by the names that are printed on the paper. */
export interface RecognisedPaper<Name extends string> {
  words_result?: Partial<Record<Name, { words?: string }>>
}
export type RecognisedIdCard = RecognisedPaper<'姓名' | '公民身份号码' | '签发日期' | '失效日期'>
/** A business licence. Its dates carry 年, 月 and 日. */
export type RecognisedLicence = RecognisedPaper<
  '社会信用代码' | '法人' | '经营范围' | '有效期' | '有效期起始日期' | '核准日期'
>

export interface RecognisedBankCard {
  result?: { bank_card_number?: string; bank_name?: string }
}

/** The portrait side or the one with the emblem. The server spells the field so. */
export type IdCardPicture = { imgUrl: string; idCardDide: 'front' | 'back' }
