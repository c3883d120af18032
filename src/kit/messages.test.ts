import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { $showModal, alertMsg, dialogs, msgConfirm, msgConfirmText } from './dialogs'
import { loadIng, msg, notice } from './notices'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('a toast takes the place of the indicator, which stays until all work is done', () => {
  const then = vi.fn<() => void>()
  const [first, second] = [loadIng('上传中'), loadIng()]
  expect(msg('', then)).toBe(false)
  expect(notice.value).toEqual({ type: 'loading', message: '加载中' })
  msg('图片过大', then)
  expect(notice.value).toEqual({ type: 'text', message: '图片过大' })
  expect(then).toHaveBeenCalledTimes(1)
  vi.runAllTimers()
  second()
  expect(notice.value).toEqual({ type: 'loading', message: '上传中' })
  first()
  expect(notice.value).toBeUndefined()
})

test.each([1500, 60_000])('who has put the app away for %i ms reads what it says when they are back', async (away) => {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  msg('图片未上传')
  await vi.advanceTimersByTimeAsync(away)
  hidden.mockReturnValue(false)
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.advanceTimersByTimeAsync(1500)
  expect(notice.value?.message).toBe('图片未上传')
  await vi.advanceTimersByTimeAsync(500)
  expect(notice.value).toBeUndefined()
})

test.each([
  ['confirms', true, 'yes'],
  ['cancels', false, 'no'],
])('a question goes on by the answer: the user %s', async (_, answer, expected) => {
  const heard: string[] = []
  const yes = () => void heard.push('yes')
  const no = () => void heard.push('no')
  void msgConfirm('确定删除吗？', yes, no)
  void msgConfirmText('确定删除吗？', '删除', yes, no)
  $showModal({ title: '温馨提示' }).then(yes, no)
  expect(dialogs.map((it) => [it.title, it.confirmText])).toEqual([
    ['提示', undefined],
    ['提示', '删除'],
    ['温馨提示', undefined],
  ])
  for (const dialog of dialogs.slice()) dialog.answer(answer)
  await vi.waitFor(() => expect(heard).toEqual([expected, expected, expected]))
})

test('an alert goes on however it closes, and hands nothing over', async () => {
  const then = vi.fn<(...given: unknown[]) => void>()
  alertMsg('已提交', then)
  expect(dialogs[0]).toMatchObject({ title: '提示', content: '已提交', showCancel: false })
  dialogs[0]!.answer(false)
  await vi.waitFor(() => expect(then.mock.calls).toEqual([[]]))
})
