/**
 * What a field for a number holds after an input: digits only, which the field then shows. Phones fill in and people paste
 * "+86 138 0000 0001", which a plain limit of length would cut at its end.
 */
export function digitsOf(event: Event, most: number): string {
  const input = event.target as HTMLInputElement
  let digits = input.value.replace(/\D/g, '')
  if (digits.length > 11) digits = digits.replace(/^(86|0086)/, '')
  digits = digits.slice(0, most)
  if (input.value !== digits) input.value = digits
  return digits
}

/** The same for a number that may have decimals. What is pasted as "1,280克" stays 1280. */
export function decimalOf(event: Event): string {
  const input = event.target as HTMLInputElement
  const [whole = '', ...decimals] = input.value.replace(/[^\d.]/g, '').split('.')
  const number = decimals.length ? `${whole}.${decimals.join('')}` : whole
  if (input.value !== number) input.value = number
  return number
}
