/** Label for a review state, followed by the reason if there is one. */
export interface ReviewLabel {
  label: string
  tone?: 'on' | 'bad'
  reason?: string
}

interface ReviewedEntry {
  state: number
  failedMsg?: string
}
type ReviewStates = Record<'waiting' | 'accepted' | 'refused', number>

/** For tabs with a single review state. Entries have no label there, except for the reason of a refusal. */
export const refusalLabel = ({ state, failedMsg }: ReviewedEntry, { refused }: ReviewStates): ReviewLabel | undefined =>
  state === refused && failedMsg ? { label: '原因：', tone: 'bad', reason: failedMsg } : undefined

/**
 * For the tab with proposed changes. The server may return a refused proposal with the state of its entry, which is
 * still accepted. A `failedMsg` therefore means that the proposal was refused, unless it is waiting for another review.
 */
export function proposalLabel(
  { state, failedMsg }: ReviewedEntry,
  { waiting, accepted, refused }: ReviewStates,
): ReviewLabel {
  if (failedMsg && state !== waiting) return { label: '已驳回，驳回原因：', tone: 'bad', reason: failedMsg }
  if (state === accepted) return { label: '修改成功', tone: 'on' }
  return state === refused ? { label: '已驳回', tone: 'bad' } : { label: '提交完成等待审核' }
}

/** For search results, which contain entries in all review states. */
export function stateLabel(entry: ReviewedEntry, { waiting, accepted }: ReviewStates): ReviewLabel {
  if (entry.state === waiting) return { label: '待入库' }
  if (entry.state === accepted) return { label: '已入库', tone: 'on' }
  return { label: '审核失败', tone: 'bad', reason: entry.failedMsg && `，原因：${entry.failedMsg}` }
}
