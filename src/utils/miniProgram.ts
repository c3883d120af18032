/**
 * What only the companion mini program can do. Pages that both have in common call these; in the app they do nothing and
 * never call back.
 */
import type { Id } from '@/types/account'

/** Signs a visitor in who came by a shared link. */
export async function silenceLogin(_sharerId?: Id, _storeId?: Id) {}

/** Takes an address out of the messaging platform's address book. */
export function scopeAddress(_onAddress: (address: never) => void) {}

/** Gives the keys of the messaging platform's sign-in. */
export function getCheckSessoin(_onKeys: (keys: { session_key: string; openid: string }) => void) {}
