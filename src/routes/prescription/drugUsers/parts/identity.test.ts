import { expect, test } from 'vitest'
import { parseIdNumber } from './identity'

const NOW = new Date(2026, 4, 20)
const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
/** Creates a valid identity-card number for a date of birth. `sequenceNumber` is odd for men and even for women. */
function createIdNumber(birthday: string, sequenceNumber = '123'): string {
  const firstDigits = `310101${birthday}${sequenceNumber}`
  const weightedSum = WEIGHTS.reduce((sum, weight, index) => sum + weight * Number(firstDigits[index]), 0)
  return firstDigits + '10X98765432'[weightedSum % 11]
}

const VALID_NUMBER = createIdNumber('19900307')

test.each([
  ['8th birthday today', createIdNumber('20180520'), { age: 8 }],
  ['one day before the 8th birthday', createIdNumber('20180521'), { problem: expect.stringContaining('不得小于8岁') }],
  ['90th birthday today', createIdNumber('19360520'), { problem: '身份证异常' }],
  ['one day before the 90th birthday', createIdNumber('19360521'), { age: 89 }],
  ['a woman', createIdNumber('19900307', '124'), { sex: 0, birthday: '1990-03-07' }],
  ['an old number with 15 digits', '310101900307123', { idCard: VALID_NUMBER, sex: 1 }],
  ["a date of birth that doesn't exist", createIdNumber('19900231'), { problem: '身份证输入错误' }],
  [
    'a wrong check digit',
    VALID_NUMBER.slice(0, 17) + (VALID_NUMBER.endsWith('0') ? '1' : '0'),
    { problem: '身份证输入错误！' },
  ],
  ['a lowercase x at the end', '11010519491231002x', { idCard: '11010519491231002X' }],
  ['letters', '31010119900a071230', { problem: '身份证除最后一位外，必须为数字！', keepsDetails: true }],
  ['too short', '3101', { problem: '身份证号共有15位或18位' }],
])('validates an ID card number: %s', (_, idNumber, result) => {
  expect(parseIdNumber(idNumber, NOW)).toMatchObject(result)
})
