import { phone } from '@/kit/phone/services'

/** Returns the payer's id at the payment provider. In a mini program, it is part of the platform's session. */
export const fetchPayerId = async () =>
  phone.miniProgram ? (await phone.miniProgram.fetchSession()).openid : phone.fetchPayerId()
