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

/** For tabs with a single review state: shows only the reason of a refusal. */
export const reasonLabel = ({ state, failedMsg }: ReviewedEntry, { refused }: ReviewStates): ReviewLabel | undefined =>
  state === refused && failedMsg ? { label: '原因：', tone: 'bad', reason: failedMsg } : undefined

/**
 * For proposed changes. A refused proposal may be listed with the state of its entry, which stays accepted, so
 * `failedMsg` takes precedence.
 */
export function proposalLabel(
  { state, failedMsg }: ReviewedEntry,
  { waiting, accepted, refused }: ReviewStates,
): ReviewLabel {
  if (failedMsg && state !== waiting) return { label: '已驳回，驳回原因：', tone: 'bad', reason: failedMsg }
  if (state === accepted) return { label: '修改成功', tone: 'on' }
  return state === refused ? { label: '已驳回', tone: 'bad' } : { label: '提交完成等待审核' }
}

/** For search results, where all review states are mixed. */
export function stateLabel(entry: ReviewedEntry, { waiting, accepted }: ReviewStates): ReviewLabel {
  if (entry.state === waiting) return { label: '待入库' }
  if (entry.state === accepted) return { label: '已入库', tone: 'on' }
  return { label: '审核失败', tone: 'bad', reason: entry.failedMsg && `，原因：${entry.failedMsg}` }
}
