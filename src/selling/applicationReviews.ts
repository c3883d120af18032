import { SettleStatus } from '@/types/onboarding'

export interface ApplicationReview {
  outcome: 'waiting' | 'passed' | 'refused'
  title: string
  /** Reason given by the reviewer. */
  note?: string
}

/** Describes the review of a seller's application for display. `state` is one of `SettleStatus`. */
export function toApplicationReview(
  state: number | undefined,
  reason: string | undefined,
  waitingTitle: string,
): ApplicationReview {
  if (state === SettleStatus.refused)
    return { outcome: 'refused', title: '审核失败', note: reason && `原因：${reason}` }
  return state === SettleStatus.passed
    ? { outcome: 'passed', title: '审核成功' }
    : { outcome: 'waiting', title: waitingTitle }
}
