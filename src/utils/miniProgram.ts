/**
 * What only the companion mini program can do. Pages that both have in common call these; in the app they do nothing and
 * never call back.
 */
import { phone } from '@/kit/phone/services'
import type { Id } from '@/types/account'

/** Signs a visitor in who came by a shared link. */
export async function silenceLogin(_sharerId?: Id, _storeId?: Id) {}

/** Takes an address out of the messaging platform's address book. */
export function scopeAddress(_onAddress: (address: never) => void) {}

/** Who pays, as the payment provider knows them. A browser plays the companion program, and its payer. */
export const payerId = async () => (phone.miniProgram ? (await phone.miniProgram.session()).openid : phone.payerId())
