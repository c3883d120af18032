import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { loadIng, msg, toast } from './toasts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a toast temporarily replaces the loading indicator, which stays until all operations have finished', () => {
  const callback = vi.fn<() => void>()
  const [hideUpload, hideLoading] = [loadIng('上传中'), loadIng()]
  expect(msg('', callback)).toBe(false)
  expect(toast.value).toEqual({ type: 'loading', message: '加载中' })
  msg('图片过大', callback)
  expect(toast.value).toEqual({ type: 'text', message: '图片过大' })
  expect(callback).toHaveBeenCalledTimes(1)
  vi.runAllTimers()
  hideLoading()
  expect(toast.value).toEqual({ type: 'loading', message: '上传中' })
  hideUpload()
  expect(toast.value).toBeUndefined()
})

test.each([1500, 60_000])(
  'a toast shown while the app is in the background for %i ms is still visible when the user returns',
  async (millisecondsAway) => {
    const isHidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
    msg('图片未上传')
    await vi.advanceTimersByTimeAsync(millisecondsAway)
    isHidden.mockReturnValue(false)
    document.dispatchEvent(new Event('visibilitychange'))
    await vi.advanceTimersByTimeAsync(1500)
    expect(toast.value?.message).toBe('图片未上传')
    await vi.advanceTimersByTimeAsync(500)
    expect(toast.value).toBeUndefined()
  },
)
