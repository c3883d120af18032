/** Shortens a count from 99 on: 98, "99+", "999+", "2w+" (20,000 or more). */
export function formatNumbers(count: number): number | string {
  if (count >= 10_000) return `${Math.floor(count / 10_000)}w+`
  if (count >= 999) return '999+'
  return count >= 99 ? '99+' : count
}

/** Like `formatNumbers`, but returns "99+" for larger counts too. */
export const formatUpTo99 = (count: number) => formatNumbers(Math.min(count, 99))

/** Masks the date of birth in an identity-card number; returns other texts unchanged. */
export const maskIdCard = (text?: string) => text?.replace(/^(\d{6})\d{8}(\d{3}[\dX])$/i, '$1********$2')

/** Splits a comma-separated text. Returns a list unchanged. */
export function splitText(text?: string | string[]): string[] {
  if (Array.isArray(text)) return text
  return text ? text.split(',') : []
}

/** Removes tags and spaces from HTML. Use the result as plain text only: it is not safe as HTML. */
export const removeHtml = (html: string) =>
  html
    .replace(/<[^>]*>/g, '')
    .replace(/ /g, '')
    .replace(/&nbsp;/gi, '')

/**
 * Maximum length of texts from users, including HTML markup. Longer texts could freeze every list that contains them.
 */
export const MAX_TEXT_LENGTH = 50_000

/**
 * Shortens HTML from users for display in lists. Older texts contain pictures as data URLs, which can exceed the limit
 * alone, so they are removed first.
 */
export const truncateHtml = (html = '') =>
  html.replace(/<img\b[^<>]*?\ssrc\s*=["'\s]*data:[^<>]*>/gi, '').slice(0, MAX_TEXT_LENGTH)

/** Whether HTML has visible content. A cleared editor still contains an empty line. */
export const hasContent = (html?: string) => Boolean(html && (removeHtml(html).trim() || /<(img|video)\b/i.test(html)))

/** Whether the input is a mobile number: 11 digits, starting with 13 to 19. */
export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/**
 * Whether the input is a name as on an identity card: 2 to 20 Chinese characters. Foreign names contain "·". The letter
 * "s" is accepted too.
 */
export const isLegalName = (text: string) => /^[\u4E00-\u9FA5\uF900-\uFA2D·s]{2,20}$/.test(text)

/** Whether the input has the format of an identity-card number: region, date of birth, serial number. */
export const isIdCard = (text: string) =>
  /^[1-9]\d{5}(18|19|20|3\d)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dX]$/i.test(text)

/** Joins the parts of an address. For a municipality such as 上海市, which is province and city, the name appears once. */
export const joinAddress = (...parts: (string | undefined)[]) => parts.join('').replace(/^(\S+?市)\s*\1/, '$1')

/** Removes white space and most punctuation from a name; 《》 and "·" stay. */
export const excludeSpecial = (text?: string) => text?.replace(/[!-/:-@[-`{-~\s！￥…（）—【】；：。，、？]/g, '')
