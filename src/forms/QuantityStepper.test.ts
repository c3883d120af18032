import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { msg, toast } from '@/kit/toasts'
import QuantityStepper from './QuantityStepper.vue'

const limits = [
  { max: 12, message: '库存 12' },
  { max: 3, message: '限购 3' },
  { max: 0, message: '没有上限' }, // no limit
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
])('after typing "%s", the quantity becomes %i on blur', async (typedText, quantity, testedLimits) => {
  const { wrapper, emittedQuantities } = mountStepper(2, { limits: testedLimits })
  const field = wrapper.find('input')
  await field.setValue(typedText)
  expect(emittedQuantities).toEqual([])
  await field.trigger('blur')
  expect(emittedQuantities).toEqual([quantity])
  if (testedLimits) expect(toast.value?.message).toBe('限购 3')
})

test('"+" stops at the lowest limit; "-" reduces a quantity above the limit to the limit, and stops at 1', async () => {
  const { wrapper, emittedQuantities } = mountStepper(3, { limits })
  const [minusButton, plusButton] = wrapper.findAll('button')
  await plusButton!.trigger('click')
  expect(emittedQuantities).toEqual([])
  expect(toast.value?.message).toBe('限购 3')
  await minusButton!.trigger('click')
  await wrapper.setProps({ modelValue: 20 })
  await minusButton!.trigger('click')
  await wrapper.setProps({ modelValue: 1 })
  await minusButton!.trigger('click')
  expect(emittedQuantities).toEqual([2, 3])
})

test("shows the previous quantity again if the parent doesn't accept the typed one", async () => {
  const { wrapper } = mountStepper(2)
  const field = wrapper.find('input')
  await field.setValue('7')
  await field.trigger('blur')
  await nextTick()
  expect(field.element.value).toBe('2')
})

test('shows the `blockedMessage` on every tap and keeps the quantity', async () => {
  const { wrapper, emittedQuantities } = mountStepper(2, { blockedMessage: '已售罄' })
  for (const control of wrapper.findAll('button, input')) {
    msg('别的提示') // replaces the toast of the previous tap
    await control.trigger('click')
    expect(toast.value?.message).toBe('已售罄')
  }
  expect(emittedQuantities).toEqual([])
})
