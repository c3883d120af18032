/** Validates identity-card numbers and reads sex and date of birth from them. */
import type { Flag } from '@/types/account'

export interface Identity {
  /** Always 18 characters; numbers in the old format with 15 are converted. */
  idCard: string
  /** 1: male, 0: female. */
  sex: Flag
  /** "1990-03-07" */
  birthday: string
  age: number
}
/** Reason why a number is invalid. With `keepsDetails`, the form still shows sex and age from the previous number. */
export interface InvalidNumber {
  problem: string
  keepsDetails?: true
}

const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
const CHECK_DIGITS = '10X98765432'
const MIN_AGE = 8
const MAX_AGE = 89

const checkDigit = (firstDigits: string) =>
  CHECK_DIGITS[WEIGHTS.reduce((sum, weight, index) => sum + weight * Number(firstDigits[index]), 0) % 11]!

/** Whether the date exists and is neither before 1800 nor in the future. */
function isBirthday(year: number, month: number, day: number, now: Date): boolean {
  const date = new Date(year, month - 1, day)
  return year >= 1800 && date.getMonth() === month - 1 && date.getDate() === day && date <= now
}

export function parseIdNumber(idNumber: string, now = new Date()): Identity | InvalidNumber {
  if (!idNumber) return { problem: '请输入身份证号码' }
  if (idNumber.length !== 15 && idNumber.length !== 18) return { problem: '身份证号共有15位或18位' }
  const firstDigits = idNumber.length === 18 ? idNumber.slice(0, 17) : `${idNumber.slice(0, 6)}19${idNumber.slice(6)}`
  if (!/^\d+$/.test(firstDigits)) return { problem: '身份证除最后一位外，必须为数字！', keepsDetails: true }
  const [year, month, day] = [firstDigits.slice(6, 10), firstDigits.slice(10, 12), firstDigits.slice(12, 14)]
  if (!isBirthday(Number(year), Number(month), Number(day), now)) return { problem: '身份证输入错误' }
  const idCard = firstDigits + checkDigit(firstDigits)
  if (idNumber.length === 18 && idNumber.toUpperCase() !== idCard) return { problem: '身份证输入错误！' }

  // Compares month and day as numbers: 307 is 7 March.
  const hasHadBirthday = (now.getMonth() + 1) * 100 + now.getDate() >= Number(month + day)
  const age = now.getFullYear() - Number(year) - (hasHadBirthday ? 0 : 1)
  if (age > MAX_AGE || age <= 0) return { problem: '身份证异常' }
  if (age < MIN_AGE)
    return {
      problem: '根据互联网处方药条例，用药人的年龄不得小于8岁，请使用监护人身份信息，开具处方，并告知在线医师',
    }
  const sex = Number(firstDigits.slice(14)) % 2 === 1 ? 1 : 0
  return { idCard, sex, birthday: `${year}-${month}-${day}`, age }
}
