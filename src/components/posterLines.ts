/** Marks that stay with the character after them, and those that stay with the one before. */
const [OPENING, CLOSING] = ['《〈（「『【“‘', '，。、；：！？）》〉」』】”’…']
/** What stays whole: a Chinese character, or a word of another writing, with the marks around it. */
const PIECES = new RegExp(`[${OPENING}]*(?:[^\\s\\u2e80-\\uffef]+|[\\u2e80-\\uffef])[${CLOSING}]*\\s*`, 'gu')

type Measure = (words: string) => number

/** Text that ends with "..." where it is too long. */
function cut(words: string, width: number, measure: Measure): string {
  if (measure(words.trimEnd()) <= width) return words.trimEnd()
  const characters = [...words]
  while (characters.length > 0 && measure(`${characters.join('').trimEnd()}...`) > width) characters.pop()
  return `${characters.join('').trimEnd()}...`
}

/** Breaks a text into lines as wide as `width` at most. What has no room in them is cut off. */
export function breakLines(words: string, width: number, most: number, measure: Measure): string[] {
  const lines: string[] = []
  const fits = (text: string) => measure(text.trimEnd()) <= width
  let line = ''
  for (const piece of words.match(PIECES) ?? []) {
    // A word that is longer than a line breaks anywhere.
    for (const part of fits(piece) ? [piece] : piece) {
      if (line && !fits(line + part)) {
        lines.push(line)
        line = ''
      }
      line += part
    }
  }
  if (line) lines.push(line)
  const rest = lines.splice(most - 1).join('')
  return [...lines.map((it) => it.trimEnd()), ...(rest ? [cut(rest, width, measure)] : [])]
}
