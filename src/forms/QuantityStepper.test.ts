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
function mountStepper(modelValue: number, props: { blockedMessage?: string; limits?: typeof limits } = {}) {
  const emittedQuantities: number[] = []
  const wrapper = mount(QuantityStepper, {
    props: { modelValue, 'onUpdate:modelValue': (quantity: number) => emittedQuantities.push(quantity), ...props },
  })
  return { wrapper, emittedQuantities }
}

test.each([
  ['5', 5, undefined],
  ['', 1, undefined],
  ['0', 1, undefined],
  ['-3', 3, undefined],
  ['2.5', 25, undefined],
  ['20', 3, limits],
])('corrects the typed quantity "%s" to %i on blur', async (typed, quantity, most) => {
  const { wrapper, emittedQuantities } = mountStepper(2, { limits: most })
  const field = wrapper.find('input')
  await field.setValue(typed)
  expect(emittedQuantities).toEqual([])
  await field.trigger('blur')
  expect(emittedQuantities).toEqual([quantity])
  if (most) expect(notice.value?.message).toBe('限购 3')
})

test('"+" stops at the lowest limit; "-" goes back to that limit and stops at 1', async () => {
  const { wrapper, emittedQuantities } = mountStepper(3, { limits })
  const [less, more] = wrapper.findAll('button')
  await more!.trigger('click')
  expect(emittedQuantities).toEqual([])
  expect(notice.value?.message).toBe('限购 3')
  await less!.trigger('click')
  await wrapper.setProps({ modelValue: 20 })
  await less!.trigger('click')
  await wrapper.setProps({ modelValue: 1 })
  await less!.trigger('click')
  expect(emittedQuantities).toEqual([2, 3])
})

test("restores the previous quantity when the parent doesn't accept the new one", async () => {
  const { wrapper } = mountStepper(2)
  const field = wrapper.find('input')
  await field.setValue('7')
  await field.trigger('blur')
  await nextTick()
  expect(field.element.value).toBe('2')
})

test('shows the sold-out message on every tap', async () => {
  const { wrapper, emittedQuantities } = mountStepper(2, { blockedMessage: '已售罄' })
  for (const part of wrapper.findAll('button, input')) {
    msg('别的提示')
    await part.trigger('click')
    expect(notice.value?.message).toBe('已售罄')
  }
  expect(emittedQuantities).toEqual([])
})
