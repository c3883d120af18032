import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { msg, notice } from '@/kit/notices'
import QuantityStepper from './QuantityStepper.vue'

const limits = [
  { max: 12, message: '库存 12' },
  { max: 3, message: '限购 3' },
  { max: 0, message: '没有上限' },
]
/** Mounts a stepper whose parent doesn't apply the emitted values. */
function stepper(modelValue: number, props: { blockedMessage?: string; limits?: typeof limits } = {}) {
  const sent: number[] = []
  const box = mount(QuantityStepper, {
    props: { modelValue, 'onUpdate:modelValue': (quantity: number) => sent.push(quantity), ...props },
  })
  return { box, sent }
}

test.each([
  ['5', 5, undefined],
  ['', 1, undefined],
  ['0', 1, undefined],
  ['-3', 3, undefined],
  ['2.5', 25, undefined],
  ['20', 3, limits],
])('corrects the typed quantity "%s" to %i on blur', async (typed, quantity, most) => {
  const { box, sent } = stepper(2, { limits: most })
  const field = box.find('input')
  await field.setValue(typed)
  expect(sent).toEqual([])
  await field.trigger('blur')
  expect(sent).toEqual([quantity])
  if (most) expect(notice.value?.message).toBe('限购 3')
})

test('"+" stops at the lowest limit; "-" goes back to that limit and stops at 1', async () => {
  const { box, sent } = stepper(3, { limits })
  const [less, more] = box.findAll('button')
  await more!.trigger('click')
  expect(sent).toEqual([])
  expect(notice.value?.message).toBe('限购 3')
  await less!.trigger('click')
  await box.setProps({ modelValue: 20 })
  await less!.trigger('click')
  await box.setProps({ modelValue: 1 })
  await less!.trigger('click')
  expect(sent).toEqual([2, 3])
})

test("restores the previous quantity when the parent doesn't accept the new one", async () => {
  const { box } = stepper(2)
  const field = box.find('input')
  await field.setValue('7')
  await field.trigger('blur')
  await nextTick()
  expect(field.element.value).toBe('2')
})

test('shows the sold-out message on every tap', async () => {
  const { box, sent } = stepper(2, { blockedMessage: '已售罄' })
  for (const part of box.findAll('button, input')) {
    msg('别的提示')
    await part.trigger('click')
    expect(notice.value?.message).toBe('已售罄')
  }
  expect(sent).toEqual([])
})
