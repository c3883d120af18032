import { FabulousType } from '@/types/moments'
import type { Resource } from '@/kit/resource'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { requireSignIn } from '@/kit/signIn'
import { useToggle } from '@/sending/toggle'
import type { RecordEntry } from '@/types/catalogue'
import { fabulous_save } from '@/types/endpoints'

/** Marks that a user can set on a version. */
const marks = {
  have: {
    type: FabulousType.have,
    flagField: 'isHave',
    countField: 'haveNo',
    addedMessage: '已添加到我已拥有',
    removedMessage: '已取消添加到我已拥有',
  },
  want: {
    type: FabulousType.want,
    flagField: 'isWant',
    countField: 'wantNo',
    addedMessage: '已添加到我想要',
    removedMessage: '已取消添加到我想要',
  },
} as const
export type Mark = keyof typeof marks

function useMark(versionResource: Resource<RecordEntry>, mark: Mark) {
  const { type, flagField, countField, addedMessage, removedMessage } = marks[mark]
  const toggleMark = useToggle(versionResource, {
    isOn: (version) => Number(version[flagField]) === 1,
    send: ({ id }) => call('POST', fabulous_save, { momentsId: id, state: 2, type }),
    withToggled: (version, isOn) => ({
      ...version,
      [flagField]: isOn ? 1 : 0,
      [countField]: Number(version[countField] ?? 0) + (isOn ? 1 : -1),
    }),
    onToggled: (isOn) => msg(isOn ? addedMessage : removedMessage),
  })
  return () => requireSignIn() && toggleMark()
}

/** Functions that set or remove the user's marks on a version. */
export const useMarks = (versionResource: Resource<RecordEntry>) => ({
  have: useMark(versionResource, 'have'),
  want: useMark(versionResource, 'want'),
})
