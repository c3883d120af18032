import { ApiError } from '../apiError'

/** Prepaid card that adds its amount to the wallet. The amount is in cents. */
export interface RechargeCard {
  number: string
  password: string
  amount: number
}

export class RechargeCards {
  private readonly used = new Set<string>()

  constructor(private readonly cards: RechargeCard[]) {}

  /** Marks a card as used. Without the right password, the error doesn't reveal whether the card exists. */
  use(number: string, password: string): RechargeCard {
    const card = this.cards.find((it) => it.number === number && it.password === password)
    if (!card) throw new ApiError('充值卡号或密码错误')
    if (this.used.has(number)) throw new ApiError('该充值卡已被使用')
    this.used.add(number)
    return card
  }
}
