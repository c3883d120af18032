import type { WheelOption } from './wheels'

interface DatePart {
  /** Separator before this part in a date such as "2024-03-05 09:07". */
  separator: string
  unit: string
  min: number
  max: number
}
const datePartsAfterYear: DatePart[] = [
  { separator: '-', unit: '月', min: 1, max: 12 },
  { separator: '-', unit: '日', min: 1, max: 31 },
  { separator: ' ', unit: '时', min: 0, max: 23 },
  { separator: ':', unit: '分', min: 0, max: 59 },
]

/** Returns false for dates such as February 30. */
function isExistingDate(date: string) {
  const [year = 0, month = 1, day = 1] = date.split(/\D/).map(Number)
  return day <= new Date(year, month, 0).getDate()
}

/**
 * Returns wheels for a date between `earliest` and `latest`, both formatted like "2024-03-05", or "2024-03-05 09:07" to
 * include the time. In shorter months, the last days stay in the wheel as disabled entries, so that the 31st is
 * selected again when the user turns on to a longer month.
 */
export function dateWheels(earliest: string, latest: string): WheelOption[] {
  const isWithinLimits = (date: string) =>
    date >= earliest.slice(0, date.length) && date <= latest.slice(0, date.length)
  const createWheel = (dateSoFar: string, [part, ...smallerParts]: DatePart[]): WheelOption[] | undefined =>
    part &&
    Array.from({ length: part.max - part.min + 1 }, (_, index) => {
      const value = String(part.min + index).padStart(2, '0')
      const date = dateSoFar + part.separator + value
      return {
        text: `${part.min + index}${part.unit}`,
        value,
        disabled: !isWithinLimits(date) || !isExistingDate(date),
        // Created lazily: ten years have millions of minutes.
        get children() {
          return date.length < earliest.length ? createWheel(date, smallerParts) : undefined
        },
      }
    })
  const yearPart = { separator: '', unit: '年', min: Number(earliest.slice(0, 4)), max: Number(latest.slice(0, 4)) }
  return createWheel('', [yearPart, ...datePartsAfterYear]) ?? []
}

/** Splits a date such as "2024-03-05" into the values of its wheels: "2024", "03" and "05". */
export const toWheelValues = (date: string) => date.match(/\d+/g) ?? []

/** Returns the selected date, formatted like "2024-03-05" or "2024-03-05 09:07". */
export const formatSelectedDate = (selectedOptions: WheelOption[]) =>
  selectedOptions.map(({ value }, index) => (datePartsAfterYear[index - 1]?.separator ?? '') + value).join('')

const createClockWheel = (unit: string, count: number, children?: WheelOption[]): WheelOption[] =>
  Array.from({ length: count }, (_, index) => ({ text: index + unit, value: String(index).padStart(2, '0'), children }))
export const timeWheels = createClockWheel('时', 24, createClockWheel('分', 60))
/** Returns the time selected in the `timeWheels`, formatted like "09:07". */
export const formatSelectedTime = (selectedOptions: WheelOption[]) =>
  selectedOptions.map(({ value }) => value).join(':')
