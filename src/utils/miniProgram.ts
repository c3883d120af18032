import { phone } from '@/kit/phone/services'

/** Returns the user's id at the payment provider. In a mini program, it is part of the user's session. */
export const fetchPayerId = async () =>
  phone.miniProgram ? (await phone.miniProgram.fetchSession()).openid : phone.fetchPayerId()
