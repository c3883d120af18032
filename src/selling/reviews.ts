import { SettleStatus } from '@/types/onboarding'

/** What `<ReviewBanner>` shows. */
export interface Review {
  outcome: 'waiting' | 'passed' | 'refused'
  title: string
  /** The reviewer's words. */
  note?: string
}

/** The review of a seller's papers, by its SettleStatus. */
export function reviewOf(state: number | undefined, reason: string | undefined, waiting: string): Review {
  if (state === SettleStatus.refused)
    return { outcome: 'refused', title: '审核失败', note: reason && `原因：${reason}` }
  return state === SettleStatus.passed
    ? { outcome: 'passed', title: '审核成功' }
    : { outcome: 'waiting', title: waiting }
}
