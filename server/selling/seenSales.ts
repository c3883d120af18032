import { AuditNoticeType } from '../../src/types/userCentre'

export const saleNoticeTypes: number[] = Object.values(AuditNoticeType)

/**
 * Stores when each seller last viewed each list of their orders: to ship, in transit and in after-sales.
 * `AuditNoticeType` has one value for each list.
 */
export class SeenSales {
  private readonly seenAt = new Map<string, Date>()

  markSeen(sellerId: number, types: number[], time = new Date()) {
    for (const type of types) if (saleNoticeTypes.includes(type)) this.seenAt.set(`${sellerId} ${type}`, time)
  }
  /** Whether the seller hasn't viewed the list since `time`. */
  isNew = (sellerId: number, type: number, time?: Date) =>
    Boolean(time) && time! > (this.seenAt.get(`${sellerId} ${type}`) ?? 0)
}
