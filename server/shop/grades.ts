import type { ConditionAndTerms } from '../../src/types/shop'
import { dictionaries } from '../catalogue/dictionaries'

/** Descriptions of the grades, best first: for discs in general, for vinyl, and for sleeves. */
const discs = [
  '全新未拆封，没有播放过。',
  '播放次数很少，盘面没有可见划痕。',
  '有极浅的细纹，不影响读取。',
  '有可见划痕，读取正常。',
  '划痕较多，个别曲目可能需要重读。',
]
const vinyl = [
  '全新未拆封，没有播放过。',
  '几乎没有使用痕迹，播放时听不到底噪。',
  '有浅发丝纹，安静段落偶有轻微炒豆声，不跳针。',
  '有可见划痕，播放时有炒豆声，不跳针。',
  '划痕明显，底噪较大，适合补全收藏。',
]
const sleeves = [
  '全新，塑封完整。',
  '边角平整，没有折痕与字迹。',
  '边角轻微磨损，封面完好。',
  '有磨损或环形压痕，没有破损。',
  '磨损明显，接缝处有开裂。',
]

const gradeHtml = (grade: string, meaning = '') => `<p>${grade}</p><p>${meaning}</p>`

/** Describes the condition of a copy. The parameters are the indexes of its grades in their dictionaries. */
export function conditionTerms(disc: number, sleeve: number): ConditionAndTerms {
  const [record, coat] = [dictionaries.record_score[disc]!, dictionaries.loose_score[sleeve]!]
  const [recordName, coatName] = [record, coat].map(({ dictName, remark }) => `${remark} ${dictName}`) as [
    string,
    string,
  ]
  return {
    recordRatingName: recordName,
    coatRatingName: coatName,
    recordRatingRemarks: record.remark,
    coatRatingRemarks: coat.remark,
    recordRatingContent: gradeHtml(recordName, discs[disc]),
    recordRatingContentOne: gradeHtml(recordName, vinyl[disc]),
    coatRatingContent: gradeHtml(coatName, sleeves[sleeve]),
    coatRatingContentOne: gradeHtml(coatName, sleeves[sleeve]),
  }
}
