import { Refusal } from '../refusal'

/** A card that somebody buys and activates: its amount in cents is added to the wallet. */
export interface RechargeCard {
  number: string
  password: string
  amount: number
}

export class RechargeCards {
  private readonly used = new Set<string>()

  constructor(private readonly cards: RechargeCard[]) {}

  /** Uses a card up. Who doesn't know its password learns nothing about it. */
  use(number: string, password: string): RechargeCard {
    const card = this.cards.find((it) => it.number === number && it.password === password)
    if (!card) throw new Refusal('充值卡号或密码错误')
    if (this.used.has(number)) throw new Refusal('该充值卡已被使用')
    this.used.add(number)
    return card
  }
}
