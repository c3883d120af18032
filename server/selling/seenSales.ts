import { AuditNoticeType } from '../../src/types/userCentre'

export const saleNoticeTypes: number[] = Object.values(AuditNoticeType)

/** Stores when each seller last viewed each type of notice. */
export class SeenSales {
  private readonly at = new Map<string, Date>()

  see(user: number, types: number[], time = new Date()) {
    for (const type of types) if (saleNoticeTypes.includes(type)) this.at.set(`${user} ${type}`, time)
  }
  isNew = (user: number, type: number, time?: Date) => Boolean(time) && time! > (this.at.get(`${user} ${type}`) ?? 0)
}
