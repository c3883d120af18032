import { expect, test } from 'vitest'
import { breakLines } from './posterLines'

/** Chinese characters count as two columns, all others as one. */
const measure = (text: string) => [...text].reduce((width, it) => width + (it > '⺀' ? 2 : 1), 0)

test.each([
  ['text that fits in one line', '潮汐邮局', ['潮汐邮局']],
  ['Chinese text, between any two characters', '十周年纪念版黑胶，附歌词', ['十周年纪念版', '黑胶，附歌词']],
  ['no punctuation mark at the start of a line', '十周年纪念版，附歌词', ['十周年纪念', '版，附歌词']],
  ['English text, between words', 'Tidal Post Office', ['Tidal Post', 'Office']],
  ['a word longer than a line', 'Donaudampfschiffe', ['Donaudampfsc', 'hiffe']],
  ['an ellipsis if the text is too long', '潮汐邮局 Tidal Post Office 十周年', ['潮汐邮局', 'Tidal Pos...']],
  ['an empty text', '', []],
])('breaks poster text into lines: %s', (_, text, lines) => {
  expect(breakLines(text, 12, 2, measure)).toEqual(lines)
})
