/** Label for a review state, followed by the reason if there is one. */
export interface ReviewWord {
  word: string
  tone?: 'on' | 'bad'
  reason?: string
}

interface Reviewed {
  state: number
  failedMsg?: string
}
type States = Record<'waiting' | 'accepted' | 'refused', number>

/** For tabs with a single review state: shows only the reason of a refusal. */
export const reasonWord = ({ state, failedMsg }: Reviewed, { refused }: States): ReviewWord | undefined =>
  state === refused && failedMsg ? { word: '原因：', tone: 'bad', reason: failedMsg } : undefined

/**
 * For proposed changes. A refused proposal may be listed with the state of its entry, which stays accepted, so
 * `failedMsg` takes precedence.
 */
export function proposalWord({ state, failedMsg }: Reviewed, { waiting, accepted, refused }: States): ReviewWord {
  if (failedMsg && state !== waiting) return { word: '已驳回，驳回原因：', tone: 'bad', reason: failedMsg }
  if (state === accepted) return { word: '修改成功', tone: 'on' }
  return state === refused ? { word: '已驳回', tone: 'bad' } : { word: '提交完成等待审核' }
}

/** For search results, where all review states are mixed. */
export function stateWord(entry: Reviewed, { waiting, accepted }: States): ReviewWord {
  if (entry.state === waiting) return { word: '待入库' }
  if (entry.state === accepted) return { word: '已入库', tone: 'on' }
  return { word: '审核失败', tone: 'bad', reason: entry.failedMsg && `，原因：${entry.failedMsg}` }
}
