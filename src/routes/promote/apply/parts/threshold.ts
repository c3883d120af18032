import type { DistributionConfig } from '@/types/distribution'
import { toCents } from '@/utils/money'

/** Texts of the condition for joining, by `distributionType`. */
const thresholdTexts: Record<number, { condition: string; unit: string; progress: string }> = {
  1: { condition: '需要订单总金额', unit: '元', progress: '累计完成金额' },
  2: { condition: '需要订单总数量', unit: '单', progress: '累计完成' },
  4: { condition: '推荐用户注册数', unit: '人', progress: '累计邀请注册' },
}

/** Returns the requirement for joining and the user's progress; undefined if the programme has no requirement. */
export function thresholdOf({ distributionType, distributionValue, userValue }: DistributionConfig) {
  if (!distributionType) return undefined
  const { condition = '', unit = '', progress = '' } = thresholdTexts[distributionType] ?? {}
  // Amounts and counts are both calculated in hundredths, to avoid rounding errors.
  const [goal, reached] = [toCents(distributionValue), toCents(userValue)]
  return {
    condition: `${condition}≥${distributionValue ?? 0}${unit}`,
    progress: `${progress}${userValue ?? 0}${unit}，还差${Math.max(0, goal - reached) / 100}${unit}`,
    percent: goal > 0 ? Math.min(100, Math.floor((reached / goal) * 100)) : 100,
  }
}
