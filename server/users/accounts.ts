import type { Certifications, Flag, UserInfo } from '../../src/types/account'
import { timeText } from '../time'

export interface Account extends Omit<UserInfo, 'id' | 'token' | 'supplierId'> {
  id: number
  nickName: string
  /** Set for sellers; the same as `id`. */
  supplierId?: number
  /** Id in WeChat, for users who signed in through it. */
  unionid?: string
  /** Seller name, if it differs from the nickname. */
  supplierName?: string
  authenticationMsg?: Certifications
  /** Stores where the user works. */
  listMerchant?: { id: number }[]
  /** One of `DistributorState`. */
  isDistriUser?: number
  provinceName?: string
  cityName?: string
  createDate?: string
  /** Set for external programs that post under this name. They have no profile page. */
  isApiUser?: Flag
}

/** Phone number of the sample user, whose account has data for most pages of the app. */
export const SAMPLE_MOBILE = '13800000001'
/** The SMS code is the last six digits of the phone number, so that testers know it without receiving a message. */
export const smsCodeFor = (mobile: string) => mobile.slice(-6)

const CODE_LIFETIME_MS = 5 * 60_000
const ANONYMOUS_PREFIX = 'anonymous-'
/** Separates the number of earlier sign-outs from the rest of a token: "user-13800000001~2". */
const SIGN_OUT_SEPARATOR = '~'

/** Derives a stable six-digit number from a text. */
function hashToNumber(text: string): number {
  let value = 7
  for (const character of text) value = (value * 31 + character.codePointAt(0)!) % 900_000
  return 100_000 + value
}

/**
 * User accounts and tokens. A token is `user-` and the phone number, or `chat-` and the id in WeChat. The user's id is
 * derived from either, so users stay signed in after a restart.
 */
export class Accounts {
  /** Accounts by phone number and by id in WeChat. Some accounts have both. */
  private readonly bySignInKey = new Map<string, Account>()
  private readonly byUserId = new Map<number, Account>()
  /** When the SMS code for a phone number expires, in milliseconds. */
  private readonly codeExpiryTimes = new Map<string, number>()
  private readonly endedTokens = new Set<string>()

  add(account: Account, signInKey: string): Account {
    account.createDate ??= timeText(new Date())
    this.bySignInKey.set(signInKey, account)
    this.byUserId.set(account.id, account)
    return account
  }

  /** Includes accounts that can't sign in. */
  byId(id: number): Account | undefined {
    return this.byUserId.get(id)
  }

  /** Accounts that can sign in. The others belong to authors of sample data or have been deleted. */
  ableToSignIn = () => [...this.byUserId.values()].filter(({ mobile, unionid }) => mobile || unionid)

  anonymousToken() {
    return ANONYMOUS_PREFIX + Math.random().toString(36).slice(2)
  }

  /** `isValid` is false for malformed and ended tokens. Anonymous tokens are valid but have no account. */
  byToken(token: string): { isValid: boolean; account?: Account } {
    if (this.endedTokens.has(token)) return { isValid: false }
    if (token.startsWith(ANONYMOUS_PREFIX)) return { isValid: true }
    // Both prefixes have five characters.
    const prefix = token.slice(0, 5)
    const [signInKey = ''] = token.slice(5).split(SIGN_OUT_SEPARATOR)
    if (prefix === 'user-' && /^1\d{10}$/.test(signInKey))
      return { isValid: true, account: this.findOrCreateByMobile(signInKey) }
    if (prefix === 'chat-' && signInKey) return { isValid: true, account: this.findOrCreateByUnionId(signInKey) }
    return { isValid: false }
  }

  findOrCreateByMobile(mobile: string): Account {
    const existing = this.bySignInKey.get(mobile)
    return (
      existing ?? this.add({ id: this.idFor(mobile), mobile, nickName: `乐迷${mobile.slice(-4)}`, avatar: '' }, mobile)
    )
  }

  /**
   * Returns or creates the account of a WeChat user. For testing, "union-bound" is the sample user, and ids that start
   * with "union-temporary" get a temporary account, which must still be bound to a phone number.
   */
  findOrCreateByUnionId(unionid: string): Account {
    const existing = this.bySignInKey.get(unionid)
    if (existing) return existing
    if (unionid === 'union-bound') return this.add(this.findOrCreateByMobile(SAMPLE_MOBILE), unionid)
    const isTmpAccount = unionid.startsWith('union-temporary')
    return this.add({ id: this.idFor(unionid), unionid, nickName: '微信乐迷', avatar: '', isTmpAccount }, unionid)
  }

  /** Stores in `pid` who referred a customer. Only the first referral counts. */
  setReferrer(customer: Account, referrerId: number) {
    if (!customer.pid && referrerId !== customer.id && this.byUserId.has(referrerId)) customer.pid = referrerId
  }
  customersOf = (referrerId: number) =>
    [...this.byUserId.values()]
      .filter(({ pid }) => Number(pid) === referrerId)
      .sort((a, b) => (b.createDate ?? '').localeCompare(a.createDate ?? ''))

  /** The token stays the same until the user signs out or binds a phone number. */
  toSignInResponse(account: Account): UserInfo {
    const initialToken = account.mobile ? `user-${account.mobile}` : `chat-${account.unionid}`
    let token = initialToken
    for (let signOutCount = 1; this.endedTokens.has(token); signOutCount++)
      token = initialToken + SIGN_OUT_SEPARATOR + signOutCount
    return { ...account, token }
  }
  endToken(token: string) {
    this.endedTokens.add(token)
  }

  /** The user's posts stay, without the name. The phone number can be used for a new account. */
  deleteAccount(account: Account, token: string) {
    for (const [key, owner] of this.bySignInKey) if (owner === account) this.bySignInKey.delete(key)
    this.byUserId.set(account.id, { id: account.id, nickName: '已注销用户', avatar: '' })
    this.endToken(token)
  }
  /** Deleted accounts keep their ids, so a new account with the same phone number needs another one. */
  private idFor(signInKey: string): number {
    let id = hashToNumber(signInKey)
    while (this.byUserId.has(id)) id++
    return id
  }

  sendCode(mobile: string) {
    this.codeExpiryTimes.set(mobile, Date.now() + CODE_LIFETIME_MS)
    console.info(`[stand-in] 短信验证码 ${mobile}: ${smsCodeFor(mobile)}`)
  }

  /** Returns whether the code is correct and hasn't expired. Each code can be used once. */
  useCode(mobile: string, code: string): boolean {
    const expiryTime = this.codeExpiryTimes.get(mobile)
    if (!expiryTime || expiryTime < Date.now() || code !== smsCodeFor(mobile)) return false
    return this.codeExpiryTimes.delete(mobile)
  }

  /** Adds a phone number to an account. Returns false if the number belongs to another account. */
  addMobile(account: Account, mobile: string): boolean {
    const owner = this.bySignInKey.get(mobile) ?? account
    if (owner !== account) return false
    account.mobile = mobile
    account.isTmpAccount = false
    this.bySignInKey.set(mobile, account)
    return true
  }

  /**
   * Binds a phone number to an account and returns the account to continue with. If the number already belongs to
   * another account, that one replaces the given account.
   */
  bindMobile(account: Account, mobile: string, usedToken: string): Account {
    const owner = this.addMobile(account, mobile) ? account : this.findOrCreateByMobile(mobile)
    if (account.unionid) this.bySignInKey.set(account.unionid, owner)
    // The sign-in response contains a token with the phone number. Ends the used token, unless it is the same one.
    if (usedToken !== `user-${mobile}`) this.endedTokens.add(usedToken)
    return owner
  }
}
