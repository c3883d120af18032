import type { ConditionAndTerms } from '../../src/types/shop'
import { dictionaries } from '../catalogue/dictionaries'

// Descriptions of the condition grades, best first
const cdDescriptions = [
  '全新未拆封，没有播放过。',
  '播放次数很少，盘面没有可见划痕。',
  '有极浅的细纹，不影响读取。',
  '有可见划痕，读取正常。',
  '划痕较多，个别曲目可能需要重读。',
]
const vinylDescriptions = [
  '全新未拆封，没有播放过。',
  '几乎没有使用痕迹，播放时听不到底噪。',
  '有浅发丝纹，安静段落偶有轻微炒豆声，不跳针。',
  '有可见划痕，播放时有炒豆声，不跳针。',
  '划痕明显，底噪较大，适合补全收藏。',
]
const sleeveDescriptions = [
  '全新，塑封完整。',
  '边角平整，没有折痕与字迹。',
  '边角轻微磨损，封面完好。',
  '有磨损或环形压痕，没有破损。',
  '磨损明显，接缝处有开裂。',
]

const gradeHtml = (name: string, description = '') => `<p>${name}</p><p>${description}</p>`

/** Describes the condition of a copy. The parameters are the indexes of its grades, from 0 for the best. */
export function describeCondition(discIndex: number, sleeveIndex: number): ConditionAndTerms {
  const disc = dictionaries.record_score[discIndex]!
  const sleeve = dictionaries.loose_score[sleeveIndex]!
  const discName = `${disc.remark} ${disc.dictName}`
  const sleeveName = `${sleeve.remark} ${sleeve.dictName}`
  return {
    recordRatingName: discName,
    coatRatingName: sleeveName,
    recordRatingRemarks: disc.remark,
    coatRatingRemarks: sleeve.remark,
    recordRatingContent: gradeHtml(discName, cdDescriptions[discIndex]),
    recordRatingContentOne: gradeHtml(discName, vinylDescriptions[discIndex]),
    coatRatingContent: gradeHtml(sleeveName, sleeveDescriptions[sleeveIndex]),
    coatRatingContentOne: gradeHtml(sleeveName, sleeveDescriptions[sleeveIndex]),
  }
}
