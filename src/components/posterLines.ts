/** Punctuation that must not end a line, and punctuation that must not start one. */
const [OPENING, CLOSING] = ['《〈（「『【“‘', '，。、；：！？）》〉」』】”’…']
/** A Chinese character, or a word in another script, each with adjacent punctuation. */
const UNBREAKABLE_UNITS = new RegExp(`[${OPENING}]*(?:[^\\s\\u2e80-\\uffef]+|[\\u2e80-\\uffef])[${CLOSING}]*\\s*`, 'gu')

type Measure = (text: string) => number

/** Truncates a text that is wider than `width`, and adds "...". */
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
    for (const piece of fits(unit) ? [unit] : unit) {
      if (line && !fits(line + piece)) {
        lines.push(line)
        line = ''
      }
      line += piece
    }
  }
  if (line) lines.push(line)
  const remainingText = lines.splice(maxLines - 1).join('')
  return [...lines.map((it) => it.trimEnd()), ...(remainingText ? [truncate(remainingText, width, measure)] : [])]
}
