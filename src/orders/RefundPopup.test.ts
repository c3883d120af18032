import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { showWidget } from '../../tests/support/widget'
import { refund_reasons } from '@/types/endpoints'
import RefundPopup from './RefundPopup.vue'

const choices = (labels: string) =>
  [...labels].map((label, value) => ({ label: label === '审' ? '审方未通过' : label, value }))

/** Opens the sheet. The server returns one option for each character in the lists below. */
async function openChoices(refundType: string, isrefund = '') {
  const isOpen = ref(false)
  const events: [event: string, detail: unknown][] = []
  const recordEvent =
    (event: string) =>
    ({ detail }: { detail: unknown }) =>
      void events.push([event, event === 'hidePopup' || detail])
  const props = {
    refundType,
    isrefund,
    onGetValue: recordEvent('getValue'),
    onGetIndex: recordEvent('getIndex'),
    onHidePopup: recordEvent('hidePopup'),
  }
  const page = await showWidget({ render: () => isOpen.value && h(RefundPopup, props) })
  page.network.responses[refund_reasons] = {
    refund: choices('甲审审乙'),
    reason: choices('审丙'),
    express: choices('一二三四五六七八九十'),
  }
  isOpen.value = true
  await page.settled()
  const confirm = async () => {
    await page.press('确定')
    await vi.waitUntil(() => events.length === 3)
    return events
  }
  return {
    ...page,
    optionLabels: page.app
      .findAll('[role="radio"]')
      .map((it) => it.text())
      .join(''),
    confirm,
  }
}

test.each([
  ['reasons for a refund without return', '1', '1', '甲乙'],
  ['reasons for a return', '1', '2', '丙'],
  ['return methods', '2', '', '送回门店邮寄货物拒收'],
  ['couriers', '4', '', '一二三四五六七'],
])('offers only the options that are meant for buyers: %s', async (_, refundType, isrefund, labels) => {
  expect((await openChoices(refundType, isrefund)).optionLabels).toBe(labels)
})

test.each([
  ['a choice', '送回门店', 2],
  ['no choice', '', ''],
])('emits the text, the code and the close event in this order: %s', async (_, text, code) => {
  const sheet = await openChoices('2')
  if (text) await sheet.press(text)
  expect(await sheet.confirm()).toEqual([
    ['getValue', text],
    ['getIndex', code],
    ['hidePopup', true],
  ])
})
