import type { Answered } from '@/kit/answer'
import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { isLogins } from '@/kit/signIn'
import type { RecordEntry } from '@/types/catalogue'
import { fabulous_save } from '@/types/endpoints'

/** What users can say of a version: that they own it, or want it. */
export const marks = {
  have: { type: 6, flag: 'isHave', count: 'haveNo', set: '已添加到我已拥有', unset: '已取消添加到我已拥有' },
  want: { type: 7, flag: 'isWant', count: 'wantNo', set: '已添加到我想要', unset: '已取消添加到我想要' },
} as const
export type Mark = keyof typeof marks

/**
 * Sets a mark of the signed-in user, or takes it back. One and the same request does both, so after a lost answer it goes out
 * only when the server has said how things stand.
 */
export function useMarks(entry: Answered<RecordEntry>) {
  let isKnown = true

  async function operate(mark: Mark) {
    if (!isLogins(true)) return
    const { type, flag, count, set, unset } = marks[mark]
    const isSet = entry.data?.[flag] === 1
    if (!isKnown) {
      isKnown = await entry.load()
      if (!isKnown) return void msg('网络异常，请稍后重试')
    }
    if (!entry.data || (entry.data[flag] === 1) !== isSet) return
    const { ok } = await callAloud('POST', fabulous_save, { momentsId: entry.data.id, state: 2, type }, false)
    if (!ok) {
      isKnown = false
      isKnown = await entry.load()
      return
    }
    msg(isSet ? unset : set)
    const version = entry.data
    entry.data = { ...version, [flag]: isSet ? 0 : 1, [count]: (version[count] ?? 0) + (isSet ? -1 : 1) }
  }

  return { have: oneAtATime(() => operate('have')), want: oneAtATime(() => operate('want')) }
}
