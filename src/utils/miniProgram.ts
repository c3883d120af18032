import { phone } from '@/kit/phone/services'

/** Returns the user's WeChat `openId`, which payments require. */
export const fetchOpenId = async () =>
  phone.miniProgram ? (await phone.miniProgram.fetchSession()).openid : phone.fetchOpenId()
