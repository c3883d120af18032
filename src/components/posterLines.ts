/** Punctuation that must not end a line. */
const OPENING = '《〈（「『【“‘'
/** Punctuation that must not start a line. */
const CLOSING = '，。、；：！？）》〉」』】”’…'
/** A Chinese character, or a word in another script, each with adjacent punctuation. */
const UNBREAKABLE_UNITS = new RegExp(`[${OPENING}]*(?:[^\\s\\u2e80-\\uffef]+|[\\u2e80-\\uffef])[${CLOSING}]*\\s*`, 'gu')

type Measure = (text: string) => number

function truncate(text: string, width: number, measure: Measure): string {
  if (measure(text.trimEnd()) <= width) return text.trimEnd()
  const characters = [...text]
  while (characters.length > 0 && measure(`${characters.join('').trimEnd()}...`) > width) characters.pop()
  return `${characters.join('').trimEnd()}...`
}

/** Breaks a text into at most `maxLines` lines of `width`. If it is longer, the last line ends with "...". */
export function breakLines(text: string, width: number, maxLines: number, measure: Measure): string[] {
  const lines: string[] = []
  const fits = (line: string) => measure(line.trimEnd()) <= width
  let line = ''
  for (const unit of text.match(UNBREAKABLE_UNITS) ?? []) {
    // Words longer than a line may break anywhere.
    const pieces = fits(unit) ? [unit] : [...unit]
    for (const piece of pieces) {
      if (line && !fits(line + piece)) {
        lines.push(line)
        line = ''
      }
      line += piece
    }
  }
  if (line) lines.push(line)
  const firstLines = lines.slice(0, maxLines - 1).map((it) => it.trimEnd())
  const remainingText = lines.slice(maxLines - 1).join('')
  return remainingText ? [...firstLines, truncate(remainingText, width, measure)] : firstLines
}
