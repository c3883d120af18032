/** Punctuation that must not end a line, and punctuation that must not start one. */
const [OPENING, CLOSING] = ['《〈（「『【“‘', '，。、；：！？）》〉」』】”’…']
/** Unbreakable units: a Chinese character, or a word in another script, with adjacent punctuation. */
const PIECES = new RegExp(`[${OPENING}]*(?:[^\\s\\u2e80-\\uffef]+|[\\u2e80-\\uffef])[${CLOSING}]*\\s*`, 'gu')

type Measure = (words: string) => number

/** Truncates a text to `width`, ending with "...". */
function truncate(words: string, width: number, measure: Measure): string {
  if (measure(words.trimEnd()) <= width) return words.trimEnd()
  const characters = [...words]
  while (characters.length > 0 && measure(`${characters.join('').trimEnd()}...`) > width) characters.pop()
  return `${characters.join('').trimEnd()}...`
}

/** Breaks a text into at most `maxLines` lines of `width`, and truncates the last one. */
export function breakLines(words: string, width: number, maxLines: number, measure: Measure): string[] {
  const lines: string[] = []
  const fits = (text: string) => measure(text.trimEnd()) <= width
  let line = ''
  for (const piece of words.match(PIECES) ?? []) {
    // Words longer than a line may break anywhere.
    for (const part of fits(piece) ? [piece] : piece) {
      if (line && !fits(line + part)) {
        lines.push(line)
        line = ''
      }
      line += part
    }
  }
  if (line) lines.push(line)
  const rest = lines.splice(maxLines - 1).join('')
  return [...lines.map((it) => it.trimEnd()), ...(rest ? [truncate(rest, width, measure)] : [])]
}
