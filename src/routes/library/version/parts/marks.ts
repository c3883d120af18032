import { FabulousType } from '@/types/moments'
import type { Resource } from '@/kit/resource'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { isLogins } from '@/kit/signIn'
import { useToggle } from '@/sending/toggle'
import type { RecordEntry } from '@/types/catalogue'
import { fabulous_save } from '@/types/endpoints'

export const marks = {
  have: {
    type: FabulousType.have,
    flag: 'isHave',
    count: 'haveNo',
    set: '已添加到我已拥有',
    unset: '已取消添加到我已拥有',
  },
  want: {
    type: FabulousType.want,
    flag: 'isWant',
    count: 'wantNo',
    set: '已添加到我想要',
    unset: '已取消添加到我想要',
  },
} as const
export type Mark = keyof typeof marks

function useMark(entry: Resource<RecordEntry>, mark: Mark) {
  const { type, flag, count, set, unset } = marks[mark]
  const turn = useToggle(entry, {
    isOn: (version) => Number(version[flag]) === 1,
    send: ({ id }) => call('POST', fabulous_save, { momentsId: id, state: 2, type }),
    withToggled: (version, on) => ({
      ...version,
      [flag]: on ? 1 : 0,
      [count]: Number(version[count] ?? 0) + (on ? 1 : -1),
    }),
    onToggled: (on) => msg(on ? set : unset),
  })
  return () => isLogins(true) && turn()
}

export const useMarks = (entry: Resource<RecordEntry>) => ({
  have: useMark(entry, 'have'),
  want: useMark(entry, 'want'),
})
