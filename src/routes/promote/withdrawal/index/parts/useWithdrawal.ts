import { onScopeDispose, ref } from 'vue'
import { ask } from '@/kit/dialogs'
import { call, callAloud } from '@/kit/http'
import { msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { getStorage, removeStorage, setStorage, type Stored } from '@/kit/storage'
import { sendForm } from '@/sending/sendForm'
import { withdraw, withdraw_list } from '@/types/endpoints'
import type { WithdrawRecord } from '@/types/withdrawal'
import { cents, money as amountOf } from '@/utils/money'

type Sent = Stored['openWithdrawal']

const ACCEPTED = '您的提现申请已受理，请等待平台打款'
const PAUSE = 2000
/** What hasn't arrived by then doesn't arrive any more. */
const KEPT_FOR = 10 * 60_000

const latest = { page: 1, limit: 10 }
const nameOf = ({ time, money, balance }: WithdrawRecord) => [time, money, balance].join()

/** Whether there is a record of it: one with its amount, later than the latest one before it. */
function hasArrived({ money, before }: Sent, records: WithdrawRecord[] = []): boolean {
  const known = records.findIndex((it) => nameOf(it) === before)
  const later = known < 0 ? records : records.slice(0, known)
  return later.some((it) => cents(it.money) === cents(money))
}

/** The one without an answer. The device remembers it, as pages are left and apps loaded again. */
function open(): Sent | undefined {
  const sent = getStorage('openWithdrawal') || undefined
  return sent && Date.now() - sent.since < KEPT_FOR ? sent : undefined
}
let isUnderWay = false

/**
 * Sends withdrawals, none of them twice: as long as nobody knows whether one has arrived, the page says so and goes on
 * looking for it among the records, and nothing else goes out without a question. `refresh` brings the page's figures up to date.
 */
export function useWithdrawal(refresh: () => void) {
  const { isFront, leaveAfter } = usePage()
  /** The amount of which nobody knows yet whether it has arrived. */
  const unsure = ref<string>()
  const isGone = ref(false)
  onScopeDispose(() => (isGone.value = true))

  function close() {
    removeStorage('openWithdrawal')
    unsure.value = undefined
  }

  let isFollowing = false
  /** Looks for it until it is found, or the page has gone. */
  async function follow() {
    if (isFollowing) return
    isFollowing = true
    for (let sent = open(); sent && !isGone.value; sent = open()) {
      unsure.value = sent.money
      const records = isFront.value && !isUnderWay ? await call('GET', withdraw_list, latest) : undefined
      if (records?.ok && hasArrived(sent, records.data)) {
        close()
        msg(ACCEPTED)
      } else await new Promise((resolve) => setTimeout(resolve, PAUSE))
    }
    isFollowing = false
    if (isGone.value) return
    unsure.value = undefined
    refresh()
  }

  async function isAccepted(money: string): Promise<boolean> {
    const earlier = open()
    const sum = earlier && amountOf(earlier.money)
    const content = `${sum} 元的提现申请还在确认中，重复提交可能会提现两次。`
    if (earlier && !(await ask({ content, cancelText: '再等等', confirmText: '继续提现' }))) return false

    const records = await callAloud('GET', withdraw_list, latest)
    if (!records.ok) return false
    if (earlier && hasArrived(earlier, records.data)) {
      close()
      return msg(`${sum} 元的提现申请已受理，本次未提交`)
    }
    const before = records.data?.[0] && nameOf(records.data[0])
    const sent = { money, before, since: Date.now() }
    setStorage('openWithdrawal', sent)
    async function find() {
      const found = await call('GET', withdraw_list, latest)
      return found.ok ? hasArrived(sent, found.data) : undefined
    }
    const answer = await sendForm(withdraw, { money }, { key: `${before}`, find })
    if (answer.ok || answer.why !== 'no-answer') close()
    else void follow()
    return answer.ok
  }

  if (open()) void follow()
  return {
    unsure,
    /** Leaves the page when the withdrawal has been accepted; if not, the user knows why. */
    async send(money: string) {
      if (isUnderWay) return void msg('正在提交，请稍候')
      isUnderWay = true
      const isDone = await isAccepted(money)
      isUnderWay = false
      if (isDone) await leaveAfter(ACCEPTED)
      else refresh()
    },
  }
}
