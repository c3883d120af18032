import { expect, test } from 'vitest'
import { breakLines } from './posterLines'

const MAX_WIDTH = 12
const MAX_LINES = 2
/** Text width for the test: Chinese characters count as 2, all others as 1. */
const measure = (text: string) => [...text].reduce((width, it) => width + (it > '⺀' ? 2 : 1), 0)

test.each([
  ['keeps a text that fits in one line', '潮汐邮局', ['潮汐邮局']],
  ['breaks Chinese text between any two characters', '十周年纪念版黑胶，附歌词', ['十周年纪念版', '黑胶，附歌词']],
  ['never starts a line with a punctuation mark', '十周年纪念版，附歌词', ['十周年纪念', '版，附歌词']],
  ['breaks English text between words', 'Tidal Post Office', ['Tidal Post', 'Office']],
  ['breaks a word that is longer than a line', 'Donaudampfschiffe', ['Donaudampfsc', 'hiffe']],
  [
    'shortens a text that needs too many lines, and adds "..."',
    '潮汐邮局 Tidal Post Office 十周年',
    ['潮汐邮局', 'Tidal Pos...'],
  ],
  ['returns no lines for an empty text', '', []],
])('breakLines %s', (_, text, lines) => {
  expect(breakLines(text, MAX_WIDTH, MAX_LINES, measure)).toEqual(lines)
})
