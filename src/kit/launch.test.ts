import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { signInUser } from '../../tests/support/app'
import { dialogs } from './dialogs'
import { onLaunch } from './launch'
import { phone } from './phone/services'
import { getStorage, setStorage } from './storage'

beforeEach(() => localStorage.clear())

test('stores on each launch whether the app was opened from a video', () => {
  const scene = vi.spyOn(phone, 'launchScene')
  const storedScenes = [1177, 1178, 10001, 1001].map((number) => {
    scene.mockReturnValue(number)
    onLaunch()
    return [getStorage('scene'), getStorage('isVideoScene')]
  })
  expect(storedScenes).toEqual([
    [1177, true],
    [1178, false],
    [10001, true],
    [1001, false],
  ])
})

test.each([true, false])(
  'clears storage and restarts for an update only if the user confirms: %s',
  async (isConfirmed) => {
    const restart = vi.fn<() => void>()
    vi.spyOn(phone, 'onUpdateReady').mockImplementation((ready) => ready(restart))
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
