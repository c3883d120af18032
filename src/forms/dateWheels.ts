import type { WheelOption } from './wheels'

interface Part {
  /** Separator before this part in a date such as "2024-03-05 09:07". */
  separator: string
  unit: string
  from: number
  to: number
}
const parts: Part[] = [
  { separator: '-', unit: '月', from: 1, to: 12 },
  { separator: '-', unit: '日', from: 1, to: 31 },
  { separator: ' ', unit: '时', from: 0, to: 23 },
  { separator: ':', unit: '分', from: 0, to: 59 },
]

/** Whether the month has this day: false for February 30. */
function isRealDate(date: string) {
  const [year = 0, month = 1, day = 1] = date.split(/\D/).map(Number)
  return day <= new Date(year, month, 0).getDate()
}

/**
 * Returns wheels for a date between `first` and `last`, both formatted like "2024-03-05", or "2024-03-05 09:07" to
 * include the time. Days that a month lacks stay in the wheel as disabled entries, so that the 31st is selected again
 * when the user turns on to a longer month.
 */
export function dateWheels(first: string, last: string): WheelOption[] {
  const isWithin = (date: string) => date >= first.slice(0, date.length) && date <= last.slice(0, date.length)
  const wheel = (prefix: string, [part, ...finer]: Part[]): WheelOption[] | undefined =>
    part &&
    Array.from({ length: part.to - part.from + 1 }, (_, index) => {
      const value = String(part.from + index).padStart(2, '0')
      const date = prefix + part.separator + value
      return {
        text: `${part.from + index}${part.unit}`,
        value,
        disabled: !isWithin(date) || !isRealDate(date),
        // Created lazily: ten years have millions of minutes.
        get children() {
          return date.length < first.length ? wheel(date, finer) : undefined
        },
      }
    })
  const years = { separator: '', unit: '年', from: Number(first.slice(0, 4)), to: Number(last.slice(0, 4)) }
  return wheel('', [years, ...parts]) ?? []
}

/** Returns the wheel values of a date. */
export const toWheelValues = (date: string) => date.match(/\d+/g) ?? []

/** Returns the selected date in the format of the limits. */
export const formatSelectedDate = (chosen: WheelOption[]) =>
  chosen.map(({ value }, index) => (parts[index - 1]?.separator ?? '') + value).join('')

const clockWheel = (unit: string, count: number, children?: WheelOption[]): WheelOption[] =>
  Array.from({ length: count }, (_, index) => ({ text: index + unit, value: String(index).padStart(2, '0'), children }))
/** Wheels for a time of day; `timeOn` formats the selection like "09:07". */
export const timeWheels = clockWheel('时', 24, clockWheel('分', 60))
export const formatSelectedTime = (chosen: WheelOption[]) => chosen.map(({ value }) => value).join(':')
