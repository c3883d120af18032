import type { AuthenticationMsg, Flag, UserInfo } from '../../src/types/account'
import { timeText } from '../time'

export interface Account extends Omit<UserInfo, 'id' | 'token' | 'supplierId'> {
  id: number
  nickName: string
  /** Whoever sells is a supplier under their own id. */
  supplierId?: number
  /** The messaging platform's id of the person, for those who came that way. */
  unionid?: string
  /** The name under which they sell, if they have chosen another one for that. */
  supplierName?: string
  authenticationMsg?: AuthenticationMsg
  /** The stores that the person staffs. */
  listMerchant?: { id: number }[]
  /** 2: a promoter. */
  isDistriUser?: number
  provinceName?: string
  cityName?: string
  /** When they have joined. */
  createDate?: string
  /** Another program writes under this name; nobody can visit it. */
  isApiUser?: Flag
}

/** Anybody can sign in with this number; it owns the sample ratings. */
export const SAMPLE_MOBILE = '13800000001'
/** Each code is the last six digits of its number, so that nobody has to look for it. */
export const codeFor = (mobile: string) => mobile.slice(-6)

const CODE_LIFE = 5 * 60_000
const ANONYMOUS = 'anonymous-'
/** Stands in a token before the number of sign-ins that have ended already. */
const AFTER = '~'

/** A whole number that always is the same for the same text. */
function numberOf(text: string): number {
  let value = 7
  for (const sign of text) value = (value * 31 + sign.codePointAt(0)!) % 900_000
  return 100_000 + value
}

/**
 * The users and their tokens. A token names its user and an id follows from the number or the platform id, so a restart
 * of the server signs nobody out.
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

  /** Whoever is known by that id, also people who have only left traces in the samples. */
  byId(id: number): Account | undefined {
    return this.ids.get(id)
  }

  /** People who have a way to sign in; the others have only left traces in the samples. */
  reachable = () => [...this.ids.values()].filter(({ mobile, unionid }) => mobile || unionid)

  anonymousToken() {
    return ANONYMOUS + Math.random().toString(36).slice(2)
  }

  /** Whether a token is known, and whose it is; an anonymous one is nobody's. */
  byToken(token: string): { known: boolean; account?: Account } {
    if (this.deadTokens.has(token)) return { known: false }
    if (token.startsWith(ANONYMOUS)) return { known: true }
    const [kind, key] = [token.slice(0, 5), token.slice(5)]
    const [person = ''] = key.split(AFTER)
    if (kind === 'user-' && /^1\d{10}$/.test(person)) return { known: true, account: this.byMobile(person) }
    if (kind === 'chat-' && person) return { known: true, account: this.byUnionId(person) }
    return { known: false }
  }

  byMobile(mobile: string): Account {
    const known = this.all.get(mobile)
    return (
      known ?? this.add({ id: this.idFor(mobile), mobile, nickName: `乐迷${mobile.slice(-4)}`, avatar: '' }, mobile)
    )
  }

  /** People who came through the messaging platform; "union-bound" has a number already, "union-temporary…" is a guest. */
  byUnionId(unionid: string): Account {
    const known = this.all.get(unionid)
    if (known) return known
    if (unionid === 'union-bound') return this.add(this.byMobile(SAMPLE_MOBILE), unionid)
    const isTmpAccount = unionid.startsWith('union-temporary')
    return this.add({ id: this.idFor(unionid), unionid, nickName: '微信乐迷', avatar: '', isTmpAccount }, unionid)
  }

  /** A recommender gets a new customer, unless somebody else was first. */
  bring(customer: Account, recommender: number) {
    if (!customer.pid && recommender !== customer.id && this.ids.has(recommender)) customer.pid = recommender
  }
  /** Whom somebody has brought, the latest first. */
  customersOf = (recommender: number) =>
    [...this.ids.values()]
      .filter(({ pid }) => Number(pid) === recommender)
      .sort((a, b) => (b.createDate ?? '').localeCompare(a.createDate ?? ''))

  /** The record that a sign-in answers. Its token serves until the user signs out; then comes the next one. */
  userInfo(account: Account): UserInfo {
    const first = account.mobile ? `user-${account.mobile}` : `chat-${account.unionid}`
    let token = first
    for (let ended = 1; this.deadTokens.has(token); ended++) token = first + AFTER + ended
    return { ...account, token }
  }
  endToken(token: string) {
    this.deadTokens.add(token)
  }

  /** Whoever comes with the same number later is somebody new. What the person has written stays, without a name. */
  end(account: Account, token: string) {
    for (const [key, owner] of this.all) if (owner === account) this.all.delete(key)
    this.ids.set(account.id, { id: account.id, nickName: '已注销用户', avatar: '' })
    this.endToken(token)
  }
  /** People of the same number, one after the other, have different ids. */
  private idFor(key: string): number {
    let id = numberOf(key)
    while (this.ids.has(id)) id++
    return id
  }

  sendCode(mobile: string) {
    this.codes.set(mobile, Date.now() + CODE_LIFE)
    console.info(`[stand-in] 短信验证码 ${mobile}: ${codeFor(mobile)}`)
  }

  /** Each code serves once. */
  useCode(mobile: string, code: string): boolean {
    const until = this.codes.get(mobile)
    if (!until || until < Date.now() || code !== codeFor(mobile)) return false
    return this.codes.delete(mobile)
  }

  /** Adds a number to an account that keeps its token. False when the number is somebody else's. */
  addMobile(account: Account, mobile: string): boolean {
    const owner = this.all.get(mobile) ?? account
    if (owner !== account) return false
    account.mobile = mobile
    account.isTmpAccount = false
    this.all.set(mobile, account)
    return true
  }

  /** Gives an account its number; when the number has an owner already, that account goes on and the new one ends. */
  bind(account: Account, mobile: string, usedToken: string): Account {
    const owner = this.addMobile(account, mobile) ? account : this.byMobile(mobile)
    if (account.unionid) this.all.set(account.unionid, owner)
    if (usedToken !== `user-${mobile}`) this.deadTokens.add(usedToken)
    return owner
  }
}
