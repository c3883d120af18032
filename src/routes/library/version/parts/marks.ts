import type { Answered } from '@/kit/answer'
import { callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { isLogins } from '@/kit/signIn'
import type { RecordEntry } from '@/types/catalogue'
import { fabulous_save } from '@/types/endpoints'

/** What users can say of a version: that they own it, or want it. */
export const marks = {
  have: { type: 6, flag: 'isHave', count: 'haveNo', set: '已添加到我已拥有', unset: '已取消添加到我已拥有' },
  want: { type: 7, flag: 'isWant', count: 'wantNo', set: '已添加到我想要', unset: '已取消添加到我想要' },
} as const
export type Mark = keyof typeof marks

/** Sets a mark of the signed-in user, or takes it back. */
export async function userOperate(entry: Answered<RecordEntry>, mark: Mark) {
  if (!isLogins(true) || !entry.data) return
  const { type, flag, count, set, unset } = marks[mark]
  const { ok } = await callAloud('POST', fabulous_save, { momentsId: entry.data.id, state: 2, type }, false)
  if (!ok) return
  const version = entry.data
  const isSet = version[flag] === 1
  msg(isSet ? unset : set)
  entry.data = { ...version, [flag]: isSet ? 0 : 1, [count]: (version[count] ?? 0) + (isSet ? -1 : 1) }
}
