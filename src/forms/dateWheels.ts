import type { WheelOption } from './wheels'

interface Part {
  /** What stands before it in a date such as "2024-03-05 09:07". */
  joint: string
  unit: string
  from: number
  to: number
}
const parts: Part[] = [
  { joint: '-', unit: '月', from: 1, to: 12 },
  { joint: '-', unit: '日', from: 1, to: 31 },
  { joint: ' ', unit: '时', from: 0, to: 23 },
  { joint: ':', unit: '分', from: 0, to: 59 },
]

/** February has no 30th. */
function exists(date: string) {
  const [year = 0, month = 1, day = 1] = date.split(/\D/).map(Number)
  return day <= new Date(year, month, 0).getDate()
}

/**
 * Wheels for a date between two others, both written like "2024-03-05", or like "2024-03-05 09:07" for the time as well.
 * Days that a month lacks stay in view, so that the 31st comes back when the user turns on to a longer month.
 */
export function dateWheels(first: string, last: string): WheelOption[] {
  const isWithin = (date: string) => date >= first.slice(0, date.length) && date <= last.slice(0, date.length)
  const wheel = (before: string, [part, ...finer]: Part[]): WheelOption[] | undefined =>
    part &&
    Array.from({ length: part.to - part.from + 1 }, (_, at) => {
      const value = String(part.from + at).padStart(2, '0')
      const date = before + part.joint + value
      return {
        text: `${part.from + at}${part.unit}`,
        value,
        disabled: !isWithin(date) || !exists(date),
        // Made when asked for: the minutes of ten years are millions.
        get children() {
          return date.length < first.length ? wheel(date, finer) : undefined
        },
      }
    })
  const years = { joint: '', unit: '年', from: Number(first.slice(0, 4)), to: Number(last.slice(0, 4)) }
  return wheel('', [years, ...parts]) ?? []
}

/** The values at which the wheels stand for a date. */
export const wheelsAt = (date: string) => date.match(/\d+/g) ?? []

/** The chosen date, written like the limits. */
export const dateOn = (chosen: WheelOption[]) =>
  chosen.map(({ value }, at) => (parts[at - 1]?.joint ?? '') + value).join('')

const clockWheel = (unit: string, count: number, children?: WheelOption[]): WheelOption[] =>
  Array.from({ length: count }, (_, at) => ({ text: at + unit, value: String(at).padStart(2, '0'), children }))
/** Wheels for a time of day; the chosen one is written like "09:07". */
export const timeWheels = clockWheel('时', 24, clockWheel('分', 60))
export const timeOn = (chosen: WheelOption[]) => chosen.map(({ value }) => value).join(':')
