/**
 * Converts plain text to HTML: lines that start with "# " become headings, all others paragraphs. Doesn't escape
 * anything, so it's only for the app's own texts.
 */
export const articleHtml = (text: string) =>
  text
    .trim()
    .split('\n')
    .map((line) => (line.startsWith('# ') ? `<h3>${line.slice(2)}</h3>` : `<p>${line}</p>`))
    .join('')
