import { ApiError } from '../apiError'

/** Prepaid card that adds its amount to the wallet. The amount is in cents. */
export interface RechargeCard {
  number: string
  password: string
  amount: number
}

export class RechargeCards {
  private readonly usedNumbers = new Set<string>()

  constructor(private readonly cards: RechargeCard[]) {}

  /** If the password is wrong, the error doesn't reveal whether the card exists. */
  use(number: string, password: string): RechargeCard {
    const card = this.cards.find((it) => it.number === number && it.password === password)
    if (!card) throw new ApiError('充值卡号或密码错误')
    if (this.usedNumbers.has(number)) throw new ApiError('该充值卡已被使用')
    this.usedNumbers.add(number)
    return card
  }
}
