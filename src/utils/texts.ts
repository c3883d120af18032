/** Texts and numbers as the screen shows them, and the checks on what users type. */

/** A count in little room: 98, "99+", "999+", "2w+". */
export function formatNumbers(count: number): number | string {
  if (count >= 10_000) return `${Math.floor(count / 10_000)}w+`
  if (count >= 999) return '999+'
  return count >= 99 ? '99+' : count
}

/** A count where there is room for two figures: 98, "99+". */
export const most99 = (count: number) => formatNumbers(Math.min(count, 99))

/** Hides the middle of an identity-card number, whose last character may be an X; other texts stay. */
export const maskedIdCard = (text?: string) => text?.replace(/^(\d{6})\d{8}(\d{3}[\dX])$/i, '$1********$2')

/** The parts of a comma-separated text. */
export const splitText = (text?: string) => (text ? text.split(',') : [])

/** The words of an HTML text, without blanks. For a line of plain text only: what it gives is not safe as HTML. */
export const removeHtml = (html: string) =>
  html
    .replace(/<[^>]*>/g, '')
    .replace(/ /g, '')
    .replace(/&nbsp;/gi, '')

/** The most that people may write for others, HTML included: one longer text could stop every list in which it stands. */
export const LONGEST_TEXT = 50_000

/** Of such HTML what a list can draw. Older texts hold pictures that are written out: one is longer than all words. */
export const readable = (html = '') =>
  html.replace(/<img\b[^<>]*?\ssrc\s*=["'\s]*data:[^<>]*>/gi, '').slice(0, LONGEST_TEXT)

/** Whether an HTML text shows anything: editors leave an empty line of one that was emptied. */
export const hasContent = (html?: string) => Boolean(html && (removeHtml(html).trim() || /<(img|video)\b/i.test(html)))

/** Whether a text is a mobile number: eleven digits, the first 1, the second 3 to 9. */
export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** Whether a text is a name as it stands on an identity card: at least two Chinese characters, foreign names with a "·". */
export const isLegalName = (text: string) => /^[\u4E00-\u9FA5\uF900-\uFA2D·s]{2,20}$/.test(text)

/** Whether a text has the form of an identity-card number: region, date of birth, serial number. */
export const isIdCard = (text: string) =>
  /^[1-9]\d{5}(18|19|20|3\d)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/i.test(text)

/** An address as it is read: some cities are a province as well, and such an address names them twice. */
export const placeText = (...parts: (string | undefined)[]) => parts.join('').replace(/^(\S+?市)\s*\1/, '$1')

/** A name without punctuation and white space. */
export const excludeSpecial = (text?: string) => text?.replace(/[!-/:-@[-`{-~\s！￥…（）—【】；：。，、？]/g, '')
