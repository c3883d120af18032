import { expect, test } from 'vitest'
import { keepDecimal } from './digits'

test.each([
  ['1,280克', '1280'],
  ['0.', '0.'],
  ['.75', '.75'],
  ['1.2.5', '1.25'],
  ['约', ''],
])('a number field changes the input %j to %j', (typed, number) => {
  const field = document.createElement('input')
  field.value = typed
  let held = ''
  field.addEventListener('input', (event) => (held = keepDecimal(event)))
  field.dispatchEvent(new Event('input'))
  expect([held, field.value]).toEqual([number, number])
})
