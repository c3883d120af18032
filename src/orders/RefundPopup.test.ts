import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { showWidget } from '../../tests/support/widget'
import { refund_reasons } from '@/types/endpoints'
import { RefundMethod } from '@/types/refund'
import { refundFieldCodes } from './refundChoices'
import RefundPopup from './RefundPopup.vue'

/** Values of `isrefund`. */
const [REFUND_ONLY, RETURN] = ['1', '2']

/** Returns one option for each character. The character 审 stands for a reason that buyers can't choose. */
const toOptions = (characters: string) =>
  [...characters].map((character, value) => ({ label: character === '审' ? '审方未通过' : character, value }))

async function openSheet(refundType: string, isrefund = '') {
  const isOpen = ref(false)
  const events: [event: string, detail: unknown][] = []
  const recordEvent =
    (event: string) =>
    ({ detail }: { detail: unknown }) =>
      void events.push([event, detail])
  const props = {
    refundType,
    isrefund,
    onGetValue: recordEvent('getValue'),
    onGetIndex: recordEvent('getIndex'),
    onHidePopup: recordEvent('hidePopup'),
  }
  const page = await showWidget({ render: () => isOpen.value && h(RefundPopup, props) })
  page.network.responses[refund_reasons] = {
    refund: toOptions('甲审审乙'),
    reason: toOptions('审丙'),
    express: toOptions('一二三四五六七八九十'),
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
  ['reasons for a refund without return', refundFieldCodes.reason, REFUND_ONLY, '甲乙'],
  ['reasons for a return', refundFieldCodes.reason, RETURN, '丙'],
  ['return methods', refundFieldCodes.returnMethod, '', '送回门店邮寄货物拒收'],
  ['couriers, without the delivery methods of stores', refundFieldCodes.courier, '', '一二三四五六七'],
])('offers buyers only the options that they can choose: %s', async (_, refundType, isrefund, labels) => {
  expect((await openSheet(refundType, isrefund)).optionLabels).toBe(labels)
})

test.each([
  ['with a selected option', '送回门店', RefundMethod.toStore],
  ['without a selection', '', ''],
])('the confirm button emits the label, the value and the close event in this order: %s', async (_, label, value) => {
  const sheet = await openSheet(refundFieldCodes.returnMethod)
  if (label) await sheet.press(label)
  expect(await sheet.confirm()).toEqual([
    ['getValue', label],
    ['getIndex', value],
    ['hidePopup', expect.anything()],
  ])
})
