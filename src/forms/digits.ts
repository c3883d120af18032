/**
 * Reduces an input's value to its digits, at most `most`, and writes them back to the input. Also removes the country
 * code from autofilled or pasted numbers like "+86 138 0000 0001", where `maxlength` would cut off the last digits.
 */
export function keepDigits(event: Event, most: number): string {
  const input = event.target as HTMLInputElement
  let digits = input.value.replace(/\D/g, '')
  if (digits.length > 11) digits = digits.replace(/^(86|0086)/, '')
  digits = digits.slice(0, most)
  if (input.value !== digits) input.value = digits
  return digits
}

/** Like `digitsOf`, for numbers that may have decimals. A pasted "1,280克" becomes 1280. */
export function keepDecimal(event: Event): string {
  const input = event.target as HTMLInputElement
  const [whole = '', ...decimals] = input.value.replace(/[^\d.]/g, '').split('.')
  const number = decimals.length ? `${whole}.${decimals.join('')}` : whole
  if (input.value !== number) input.value = number
  return number
}
