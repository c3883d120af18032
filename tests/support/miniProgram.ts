import type { PhoneServices } from '../../src/kit/phone/shell'

/** The mini program of a user who allows everything. */
export const testMiniProgram = {
  fetchSession: async () => ({ session_key: 'key', openid: 'open-7', unionid: 'union-7' }),
  fetchLoginCode: async () => 'code-7',
  requestProfile: async () => ({ encryptedData: 'profile', iv: 'iv' }),
  requestPhoneNumber: async () => ({ encryptedData: '13800000007', iv: 'iv' }),
} satisfies PhoneServices['miniProgram']
