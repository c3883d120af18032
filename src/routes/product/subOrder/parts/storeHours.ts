import { serverNow } from '@/utils/dates'

/** Minutes since midnight for "9:00" or "9：00"; NaN if the text is unreadable. */
const minutesOf = (text: string) => {
  const [hours, minutes] = text.split(/[:：]/).map((part) => Number(part || Number.NaN))
  return hours === undefined || minutes === undefined ? Number.NaN : hours * 60 + minutes
}

/**
 * Returns a notice for the buyer if the store is closed; undefined if it is open or its hours are unreadable.
 * `businessTime` is a text such as "9:00-18:00".
 */
export function closedNotice(
  businessTime: string | undefined,
  isPickup: boolean,
  now = serverNow(),
): string | undefined {
  const [start = '', end = '', ...otherParts] = businessTime?.split('-') ?? []
  if (!end || otherParts.length > 0) return undefined
  const time = now.getHours() * 60 + now.getMinutes()
  if (time < minutesOf(start)) {
    return isPickup
      ? `本店暂末营业，请于${businessTime}期间提货！`
      : `对不起，工作人员末上班，您的订单将于${start}后进行配送！`
  }
  if (time > minutesOf(end)) {
    return isPickup
      ? `本店已歇业，请于次日${businessTime}期间提货！`
      : `本店已歇业，您的订单将于次日${start}后进行配送！`
  }
  return undefined
}
