import { phone } from '@/kit/phone/services'

/** Who pays, as the payment provider knows them. A browser plays the companion program, and its payer. */
export const payerId = async () => (phone.miniProgram ? (await phone.miniProgram.session()).openid : phone.payerId())
