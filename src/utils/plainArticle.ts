/** A long plain text as HTML: a line that begins with "# " is a head, every other one a paragraph. For the app's own texts. */
export const articleHtml = (text: string) =>
  text
    .trim()
    .split('\n')
    .map((line) => (line.startsWith('# ') ? `<h3>${line.slice(2)}</h3>` : `<p>${line}</p>`))
    .join('')
