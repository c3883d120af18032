import { onScopeDispose, ref } from 'vue'
import { call, callAloud, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { getStorage, removeStorage, setStorage, type Stored } from '@/kit/storage'
import { withdraw, withdraw_list } from '@/types/endpoints'
import type { WithdrawRecord } from '@/types/withdrawal'
import { cents } from '@/utils/money'

type Sent = Stored['openWithdrawal']

const ACCEPTED = '您的提现申请已受理，请等待平台打款'
const PAUSE = 2000
/** What hasn't arrived so long after its answer got lost is taken as not sent. */
const LATE = 10_000

const latest = { page: 1, limit: 10 }
const nameOf = ({ time, money, balance }: WithdrawRecord) => [time, money, balance].join()

/** Whether there is a record of it: one with its amount, later than the latest one before it. */
function hasArrived({ money, before }: Sent, records: WithdrawRecord[] = []): boolean {
  const known = records.findIndex((it) => nameOf(it) === before)
  const later = known < 0 ? records : records.slice(0, known)
  return later.some((it) => cents(it.money) === cents(money))
}

const open = () => getStorage('openWithdrawal') || undefined
/** The request that is under way, whichever page has sent it. */
let request: Promise<Outcome<null>> | undefined

/**
 * Sends a withdrawal once. When its answer gets lost, or the app is loaded again meanwhile, the records say whether it has
 * arrived, and until they do nothing else is sent. `refresh` brings the page's figures up to date.
 */
export function useWithdrawal(refresh: () => void) {
  const { isFront, leaveAfter } = usePage()
  /** The amount of which nobody knows yet whether it has arrived. */
  const unsure = ref(open()?.money)
  /** The last one that hasn't: it may still come. */
  let missing: Sent | undefined
  const isGone = ref(false)
  onScopeDispose(() => (isGone.value = true))

  /** Forgets the matter, as it is known how it has ended. */
  function close() {
    removeStorage('openWithdrawal')
    unsure.value = undefined
  }

  /** Asks until it is known, unless the page goes before, or the user, with whom the device forgets the matter. */
  async function findOut(): Promise<boolean> {
    for (let sent = open(); sent && !isGone.value; sent = open()) {
      unsure.value = sent.money
      const answer = isFront.value ? await call('GET', withdraw_list, latest) : undefined
      if (answer?.ok && hasArrived(sent, answer.data)) {
        close()
        return true
      }
      if (answer?.ok && Date.now() - sent.since > LATE) {
        close()
        missing = sent
        msg('提现申请没有提交成功，请重新提交')
        return false
      }
      await new Promise((resolve) => setTimeout(resolve, PAUSE))
    }
    unsure.value = undefined
    return false
  }

  /** For a withdrawal that was sent before this page has opened. */
  async function resume() {
    await request
    if (await findOut()) msg(ACCEPTED)
    refresh()
  }

  async function isAccepted(money: string): Promise<boolean> {
    const records = await callAloud('GET', withdraw_list, latest)
    if (!records.ok) return false
    if (missing && hasArrived(missing, records.data)) {
      missing = undefined
      return msg('上一笔提现申请已受理，请勿重复提交')
    }
    const before = records.data?.[0] && nameOf(records.data[0])
    const note = () => setStorage('openWithdrawal', { money, before, since: Date.now() })
    note()
    request = call('POST', withdraw, { money }, true)
    const answer = await request
    if (!answer.ok && answer.why === 'no-answer') {
      note()
      return findOut()
    }
    close()
    return answer.ok
  }

  if (unsure.value) void resume()
  return {
    unsure,
    /** Leaves the page when the withdrawal has been accepted; if not, the user knows why. */
    async send(money: string) {
      if (await isAccepted(money)) await leaveAfter(ACCEPTED)
      else refresh()
    },
  }
}
