import { expect, test } from 'vitest'
import { keepDecimal } from './digits'

test.each([
  ['1,280克', '1280'],
  ['0.', '0.'],
  ['.75', '.75'],
  ['1.2.5', '1.25'],
  ['约', ''],
])('a field for decimal numbers corrects the input %j to %j', (typed, correctedValue) => {
  const field = document.createElement('input')
  field.value = typed
  let modelValue = ''
  field.addEventListener('input', (event) => (modelValue = keepDecimal(event)))
  field.dispatchEvent(new Event('input'))
  expect([modelValue, field.value]).toEqual([correctedValue, correctedValue])
})
