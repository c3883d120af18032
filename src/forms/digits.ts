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

/** The same for a number that may have decimals. */
export function decimalOf(event: Event): string {
  const input = event.target as HTMLInputElement
  const number = /^\d*\.?\d*/.exec(input.value.trim())?.[0] ?? ''
  if (input.value !== number) input.value = number
  return number
}
