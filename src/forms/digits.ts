const PHONE_NUMBER_LENGTH = 11

/**
 * Removes everything but digits from an input field, truncates them to `maxDigits`, and returns them. The country code
 * of autofilled or pasted phone numbers like "+86 138 0000 0001" is removed too, as truncating would otherwise cut off
 * the last digits.
 */
export function keepDigits(event: Event, maxDigits: number): string {
  const input = event.target as HTMLInputElement
  let digits = input.value.replace(/\D/g, '')
  if (digits.length > PHONE_NUMBER_LENGTH) digits = digits.replace(/^(86|0086)/, '')
  digits = digits.slice(0, maxDigits)
  if (input.value !== digits) input.value = digits
  return digits
}

/**
 * Removes everything but digits and the first decimal point from an input field, and returns the rest. A pasted
 * "1,280克" becomes "1280".
 */
export function keepDecimal(event: Event): string {
  const input = event.target as HTMLInputElement
  const [integerPart = '', ...decimals] = input.value.replace(/[^\d.]/g, '').split('.')
  const number = decimals.length ? `${integerPart}.${decimals.join('')}` : integerPart
  if (input.value !== number) input.value = number
  return number
}
