import { expect, test } from 'vitest'
import { breakLines } from './posterLines'

/** Chinese characters are as wide as two others. */
const measure = (text: string) => [...text].reduce((width, it) => width + (it > '⺀' ? 2 : 1), 0)

test.each([
  ['a text that fits', '潮汐邮局', ['潮汐邮局']],
  [
    'every character, and no mark alone at the start of a line',
    '十周年纪念版黑胶，附歌词',
    ['十周年纪念版', '黑胶，附歌词'],
  ],
  ['a mark that has no room takes its character along', '十周年纪念版，附歌词', ['十周年纪念', '版，附歌词']],
  ['whole words', 'Tidal Post Office', ['Tidal Post', 'Office']],
  ['words that are longer than a line', 'Donaudampfschiffe', ['Donaudampfsc', 'hiffe']],
  ['what is too long', '潮汐邮局 Tidal Post Office 十周年', ['潮汐邮局', 'Tidal Pos...']],
  ['nothing', '', []],
])('a poster breaks %s', (_, text, lines) => {
  expect(breakLines(text, 12, 2, measure)).toEqual(lines)
})
