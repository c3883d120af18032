import type { VueWrapper } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import WheelSheet from '@/forms/WheelSheet.vue'
import { toast } from '@/kit/toasts'
import { goBack } from '@/kit/pages'
import { poll_save } from '@/types/endpoints'
import type { PollDetail } from '@/types/moments'
import type { PostForm } from '@/types/postForm'
import { today } from '@/utils/dates'
import { signInUser } from '../../../../tests/support/app'
import { openForm } from '../../../../tests/support/form'

const savedPoll: PollDetail = {
  id: 7,
  title: '放哪面',
  endTime: '2030-01-01 20:00',
  optionJson: '[{"code":0,"name":"A面"},{"code":1,"name":"B面"}]',
}

afterEach(() => void vi.useRealTimers())

const confirmPicker = (picker: VueWrapper, values: string[]) =>
  picker.vm.$emit(
    'confirm',
    values.map((value) => ({ text: value, value })),
    [],
  )

async function openEditor(pollObj?: PollDetail) {
  const page = await openForm<Pick<PostForm, 'pollObj'>>({ pollObj })
  signInUser()
  await page.openPicker('office/vote/vote', { pollId: pollObj?.id })
  const inputs = () => page.app.findAll<HTMLInputElement>('.page:not(.covered) input')
  return {
    ...page,
    inputs,
    async fill(title: string, ...options: string[]) {
      for (const [index, text] of [title, ...options].entries()) await inputs()[index]!.setValue(text)
    },
    selectDate: (...values: string[]) => confirmPicker(page.app.findAllComponents(WheelSheet)[0]!, values),
    selectTime: (...values: string[]) => confirmPicker(page.app.findAllComponents(WheelSheet)[1]!, values),
  }
}

test('saves a poll with its end time and non-empty options, numbered from 0, and adds it to the post', async () => {
  const page = await openEditor()
  async function submitAndReadMessage() {
    await page.press('完成')
    return toast.value?.message
  }
  expect(await submitAndReadMessage()).toBe('请输入投票标题')
  await page.press('添加选项')
  await page.fill('放哪面', 'A面', ' ', '')
  expect(await submitAndReadMessage()).toBe('请选择投票截止日期')
  page.selectDate('2030', '03', '20')
  expect(await submitAndReadMessage()).toBe('请选择投票截止时间')
  page.selectTime('20', '05')
  expect(await submitAndReadMessage()).toBe('投票必须超过2个选项')
  expect(page.requestsTo(poll_save)).toEqual([])

  await page.fill('放哪面', 'A面', ' ', 'B面')
  await page.press('完成')
  expect(page.requestsTo(poll_save)[0]!.fields).toEqual({
    title: '放哪面',
    endTime: '2030-03-20 20:05',
    optionJson: '[{"code":0,"name":"A面"},{"code":1,"name":"B面"}]',
  })
  expect([page.isFormActive(), page.form.pollObj]).toEqual([
    true,
    expect.objectContaining({ id: expect.any(Number), title: '放哪面' }),
  ])
})

test.each([
  [9, 'no date', ['10', '07']],
  [23, 'no date', ['00', '07']],
  [23, 'today', ['23', '59']],
])('at %i:07, with %s selected, the time picker starts at %j', async (hour, selectedDate, initialTime) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date().setHours(hour, 7, 0, 0) })
  const page = await openEditor()
  if (selectedDate === 'today') page.selectDate(...today().split('-'))
  await page.rendered()
  expect(page.app.findAllComponents(WheelSheet)[1]!.props('initialValues')).toEqual(initialTime)
})

test('an existing poll can be edited, but needs a new end time and at least two options', async () => {
  const page = await openEditor(savedPoll)
  expect(page.inputs().map((it) => it.element.value)).toEqual(['放哪面', 'A面', 'B面'])
  await page.press('删除选项 1')
  expect(toast.value?.message).toBe('须保留两个选项')
  await page.press('添加选项')
  await page.press('删除选项 1')
  await page.fill('哪面好听', 'B面', 'C面')
  await page.press('完成')
  expect(toast.value?.message).toBe('请选择投票截止日期')
  page.selectDate('2030', '03', '20')
  page.selectTime('20', '05')
  const changedPoll = { ...savedPoll, title: '哪面好听' }
  page.network.responses[poll_save] = changedPoll
  await page.press('完成')
  expect(page.requestsTo(poll_save)[0]!.fields).toMatchObject({
    id: '7',
    optionJson: '[{"code":0,"name":"B面"},{"code":1,"name":"C面"}]',
  })
  expect(page.form.pollObj).toEqual(changedPoll)
})

test('不设置投票 removes the poll from the post', async () => {
  const page = await openEditor(savedPoll)
  await page.press('不设置投票')
  expect([page.isFormActive(), page.form.pollObj, page.requestsTo(poll_save)]).toEqual([true, undefined, []])
})

test('going back while a poll is being saved still adds it to the post, and closes no other page', async () => {
  const page = await openEditor()
  await page.fill('放哪面', 'A面', 'B面')
  page.selectDate('2030', '03', '20')
  page.selectTime('20', '05')
  let respond: (poll: PollDetail) => void = () => {}
  page.network.responses[poll_save] = new Promise<PollDetail>((resolve) => (respond = resolve))
  const submission = page.press('完成')
  goBack()
  respond(savedPoll)
  await submission
  expect([page.isFormActive(), page.form.pollObj]).toEqual([true, savedPoll])
})
