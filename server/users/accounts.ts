import type { AuthenticationMsg, Flag, UserInfo } from '../../src/types/account'
import { timeText } from '../time'

export interface Account extends Omit<UserInfo, 'id' | 'token' | 'supplierId'> {
  id: number
  nickName: string
  /** Set for sellers; the same as `id`. */
  supplierId?: number
  /** Id on the messaging platform, for users who signed in through it. */
  unionid?: string
  /** Seller name, if it differs from the nickname. */
  supplierName?: string
  authenticationMsg?: AuthenticationMsg
  /** Stores where the user works. */
  listMerchant?: { id: number }[]
  /** 2: promoter. */
  isDistriUser?: number
  provinceName?: string
  cityName?: string
  createDate?: string
  /** Set for external programs that post under this name. They have no profile page. */
  isApiUser?: Flag
}

/** Phone number of the sample user, whose account has data for most pages of the app. */
export const SAMPLE_MOBILE = '13800000001'
/** The SMS code is the last six digits of the phone number, so that nobody has to look it up. */
export const codeFor = (mobile: string) => mobile.slice(-6)

const CODE_LIFE = 5 * 60_000
const ANONYMOUS = 'anonymous-'
/** Separates a token from the number of earlier sign-outs: "user-13800000001~2". */
const AFTER = '~'

/** Derives a stable six-digit number from a text. */
function numberOf(text: string): number {
  let value = 7
  for (const sign of text) value = (value * 31 + sign.codePointAt(0)!) % 900_000
  return 100_000 + value
}

/**
 * User accounts and tokens. A token contains the phone number or platform id, from which the user's id is derived, so
 * users stay signed in after a restart.
 */
export class Accounts {
  private readonly all = new Map<string, Account>()
  private readonly ids = new Map<number, Account>()
  private readonly codes = new Map<string, number>()
  private readonly deadTokens = new Set<string>()

  add(account: Account, key: string): Account {
    account.createDate ??= timeText(new Date())
    this.all.set(key, account)
    this.ids.set(account.id, account)
    return account
  }

  /** Returns any account, including sample users who can't sign in. */
  byId(id: number): Account | undefined {
    return this.ids.get(id)
  }

  /** Accounts that can sign in. The others exist only as authors of sample data. */
  reachable = () => [...this.ids.values()].filter(({ mobile, unionid }) => mobile || unionid)

  anonymousToken() {
    return ANONYMOUS + Math.random().toString(36).slice(2)
  }

  /** `known` is false for invalid and ended tokens. Anonymous tokens are known but have no account. */
  byToken(token: string): { isValid: boolean; account?: Account } {
    if (this.deadTokens.has(token)) return { isValid: false }
    if (token.startsWith(ANONYMOUS)) return { isValid: true }
    const [kind, key] = [token.slice(0, 5), token.slice(5)]
    const [person = ''] = key.split(AFTER)
    if (kind === 'user-' && /^1\d{10}$/.test(person)) return { isValid: true, account: this.byMobile(person) }
    if (kind === 'chat-' && person) return { isValid: true, account: this.byUnionId(person) }
    return { isValid: false }
  }

  byMobile(mobile: string): Account {
    const existing = this.all.get(mobile)
    return (
      existing ?? this.add({ id: this.idFor(mobile), mobile, nickName: `乐迷${mobile.slice(-4)}`, avatar: '' }, mobile)
    )
  }

  /**
   * Returns or creates the account of a user of the messaging platform. For testing, "union-bound" is the sample user,
   * and ids that start with "union-temporary" are guests.
   */
  byUnionId(unionid: string): Account {
    const existing = this.all.get(unionid)
    if (existing) return existing
    if (unionid === 'union-bound') return this.add(this.byMobile(SAMPLE_MOBILE), unionid)
    const isTmpAccount = unionid.startsWith('union-temporary')
    return this.add({ id: this.idFor(unionid), unionid, nickName: '微信乐迷', avatar: '', isTmpAccount }, unionid)
  }

  /** Records who referred a customer. Only the first referral counts. */
  setRecommender(customer: Account, recommender: number) {
    if (!customer.pid && recommender !== customer.id && this.ids.has(recommender)) customer.pid = recommender
  }
  customersOf = (recommender: number) =>
    [...this.ids.values()]
      .filter(({ pid }) => Number(pid) === recommender)
      .sort((a, b) => (b.createDate ?? '').localeCompare(a.createDate ?? ''))

  /** Returns the response of a sign-in. The token stays the same until the user signs out. */
  userInfo(account: Account): UserInfo {
    const initialToken = account.mobile ? `user-${account.mobile}` : `chat-${account.unionid}`
    let token = initialToken
    for (let ended = 1; this.deadTokens.has(token); ended++) token = initialToken + AFTER + ended
    return { ...account, token }
  }
  endToken(token: string) {
    this.deadTokens.add(token)
  }

  /** Deletes an account. Its content stays, without a name, and its phone number can be used for a new account. */
  end(account: Account, token: string) {
    for (const [key, owner] of this.all) if (owner === account) this.all.delete(key)
    this.ids.set(account.id, { id: account.id, nickName: '已注销用户', avatar: '' })
    this.endToken(token)
  }
  /** Deleted accounts keep their ids, so a new account with the same phone number needs another one. */
  private idFor(key: string): number {
    let id = numberOf(key)
    while (this.ids.has(id)) id++
    return id
  }

  sendCode(mobile: string) {
    this.codes.set(mobile, Date.now() + CODE_LIFE)
    console.info(`[stand-in] 短信验证码 ${mobile}: ${codeFor(mobile)}`)
  }

  /** Each code can be used once. */
  useCode(mobile: string, code: string): boolean {
    const until = this.codes.get(mobile)
    if (!until || until < Date.now() || code !== codeFor(mobile)) return false
    return this.codes.delete(mobile)
  }

  /** Adds a phone number to an account. Returns false if the number belongs to another account. */
  addMobile(account: Account, mobile: string): boolean {
    const owner = this.all.get(mobile) ?? account
    if (owner !== account) return false
    account.mobile = mobile
    account.isTmpAccount = false
    this.all.set(mobile, account)
    return true
  }

  /**
   * Binds a phone number to an account and returns the account to continue with. If the number already belongs to
   * another account, that one replaces the given account.
   */
  bind(account: Account, mobile: string, usedToken: string): Account {
    const owner = this.addMobile(account, mobile) ? account : this.byMobile(mobile)
    if (account.unionid) this.all.set(account.unionid, owner)
    if (usedToken !== `user-${mobile}`) this.deadTokens.add(usedToken)
    return owner
  }
}
