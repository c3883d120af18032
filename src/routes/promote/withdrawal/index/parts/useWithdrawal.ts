import { onScopeDispose, ref } from 'vue'
import { ask } from '@/kit/dialogs'
import { call, callOrNotify } from '@/kit/http'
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
/** Time after which a withdrawal that isn't in the records counts as never received, in milliseconds. */
const KEPT_FOR = 10 * 60_000

const latest = { page: 1, limit: 10 }
const nameOf = ({ time, money, balance }: WithdrawRecord) => [time, money, balance].join()

/**
 * Whether the records contain the withdrawal: one with the same amount, newer than `before`, the latest record at the
 * time of sending.
 */
function hasArrived({ money, before }: Sent, records: WithdrawRecord[] = []): boolean {
  const known = records.findIndex((it) => nameOf(it) === before)
  const later = known < 0 ? records : records.slice(0, known)
  return later.some((it) => cents(it.money) === cents(money))
}

/**
 * Returns the pending withdrawal, if any. It is stored on the device to survive closing the page and reloading the app.
 */
function open(): Sent | undefined {
  const sent = getStorage('openWithdrawal') || undefined
  return sent && Date.now() - sent.since < KEPT_FOR ? sent : undefined
}
let isUnderWay = false

/**
 * Sends withdrawals and prevents duplicates. If the response is dropped, the page shows the withdrawal as pending and
 * polls the records for it. Until it is found or expires, another withdrawal requires confirmation. `refresh` reloads
 * the amounts on the page.
 */
export function useWithdrawal(refresh: () => void) {
  const { isFront, leaveAfter } = usePage()
  /** Amount of the pending withdrawal, in yuan. */
  const unsure = ref<string>()
  const isGone = ref(false)
  onScopeDispose(() => (isGone.value = true))

  function close() {
    removeStorage('openWithdrawal')
    unsure.value = undefined
  }

  let isFollowing = false
  /** Polls the records until the pending withdrawal is found or expires, or the page is closed. */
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

    const records = await callOrNotify('GET', withdraw_list, latest)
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
    /** Leaves the page once the withdrawal is accepted. Otherwise the user has already been shown the reason. */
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
