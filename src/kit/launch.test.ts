import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { signInUser } from '../../tests/support/app'
import { dialogs } from './dialogs'
import { onLaunch } from './launch'
import { phone } from './phone/services'
import { getStorage, setStorage } from './storage'

beforeEach(() => localStorage.clear())

test.each([
  [1177, true],
  [1178, false],
  [10001, true],
  [1001, false],
])('stores launch scene %i, and whether it is a video channel: %s', (scene, isVideoScene) => {
  vi.spyOn(phone, 'launchScene').mockReturnValue(scene)
  onLaunch()
  expect([getStorage('scene'), getStorage('isVideoScene')]).toEqual([scene, isVideoScene])
})

test.each([true, false])(
  'when an update is ready, clears the storage and restarts only if the user confirms: %s',
  async (isConfirmed) => {
    const restart = vi.fn<() => void>()
    vi.spyOn(phone, 'onUpdateReady').mockImplementation((offerUpdate) => offerUpdate(restart))
    onLaunch()
    signInUser()
    setStorage('appName', 'Varnolo')
    const updateDialog = { title: '更新提示', content: '新版本已经准备好，是否重启应用？' }
    await vi.waitFor(() => expect(dialogs[0]).toMatchObject(updateDialog))
    dialogs[0]!.answer(isConfirmed)
    await flushPromises()
    expect(restart).toHaveBeenCalledTimes(isConfirmed ? 1 : 0)
    expect(localStorage.length === 0).toBe(isConfirmed)
  },
)
