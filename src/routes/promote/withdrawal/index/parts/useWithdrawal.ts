import { onScopeDispose, ref } from 'vue'
import { showConfirm } from '@/kit/dialogs'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { getStorage, removeStorage, setStorage, type StoredData } from '@/kit/storage'
import { sendForm } from '@/sending/sendForm'
import { withdraw, withdraw_list } from '@/types/endpoints'
import type { WithdrawRecord } from '@/types/withdrawal'
import { toCents, formatMoney as amountOf } from '@/utils/money'

type PendingWithdrawal = StoredData['openWithdrawal']

const ACCEPTED_MESSAGE = '您的提现申请已受理，请等待平台打款'
const POLL_INTERVAL_MS = 2000
/** Time after which a withdrawal that isn't in the records counts as never received, in milliseconds. */
const EXPIRY_MS = 10 * 60_000

const firstPage = { page: 1, limit: 10 }
const recordKey = ({ time, money, balance }: WithdrawRecord) => [time, money, balance].join()

/**
 * Whether the records contain the withdrawal: one with the same amount, newer than `before`, the latest record at the
 * time of sending.
 */
function hasArrived({ money, before }: PendingWithdrawal, records: WithdrawRecord[] = []): boolean {
  const previousIndex = records.findIndex((it) => recordKey(it) === before)
  const newerRecords = previousIndex < 0 ? records : records.slice(0, previousIndex)
  return newerRecords.some((it) => toCents(it.money) === toCents(money))
}

/**
 * Returns the pending withdrawal, if any. It is stored on the device to survive closing the page and reloading the app.
 */
function pendingWithdrawal(): PendingWithdrawal | undefined {
  const sent = getStorage('openWithdrawal') || undefined
  return sent && Date.now() - sent.since < EXPIRY_MS ? sent : undefined
}
let isSending = false

/**
 * Sends withdrawals and prevents duplicates. If the response is dropped, the page shows the withdrawal as pending and
 * polls the records for it. Until it is found or expires, another withdrawal requires confirmation. `refresh` reloads
 * the amounts on the page.
 */
export function useWithdrawal(refresh: () => void) {
  const { isActive, leaveAfter } = usePage()
  /** Amount of the pending withdrawal, in yuan. */
  const pendingAmount = ref<string>()
  const isPageClosed = ref(false)
  onScopeDispose(() => (isPageClosed.value = true))

  function clearPending() {
    removeStorage('openWithdrawal')
    pendingAmount.value = undefined
  }

  let isPolling = false
  /** Polls the records until the pending withdrawal is found or expires, or the page is closed. */
  async function pollRecords() {
    if (isPolling) return
    isPolling = true
    for (let sent = pendingWithdrawal(); sent && !isPageClosed.value; sent = pendingWithdrawal()) {
      pendingAmount.value = sent.money
      const records = isActive.value && !isSending ? await call('GET', withdraw_list, firstPage) : undefined
      if (records?.ok && hasArrived(sent, records.data)) {
        clearPending()
        msg(ACCEPTED_MESSAGE)
      } else await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL_MS))
    }
    isPolling = false
    if (isPageClosed.value) return
    pendingAmount.value = undefined
    refresh()
  }

  async function requestWithdrawal(money: string): Promise<boolean> {
    const previous = pendingWithdrawal()
    const previousAmount = previous && amountOf(previous.money)
    const content = `${previousAmount} 元的提现申请还在确认中，重复提交可能会提现两次。`
    if (previous && !(await showConfirm({ content, cancelText: '再等等', confirmText: '继续提现' }))) return false

    const records = await callOrNotify('GET', withdraw_list, firstPage)
    if (!records.ok) return false
    if (previous && hasArrived(previous, records.data)) {
      clearPending()
      return msg(`${previousAmount} 元的提现申请已受理，本次未提交`)
    }
    const before = records.data?.[0] && recordKey(records.data[0])
    const sent = { money, before, since: Date.now() }
    setStorage('openWithdrawal', sent)
    async function findOnServer() {
      const found = await call('GET', withdraw_list, firstPage)
      return found.ok ? hasArrived(sent, found.data) : undefined
    }
    const outcome = await sendForm(withdraw, { money }, { key: `${before}`, findOnServer })
    if (outcome.ok || outcome.reason !== 'no-response') clearPending()
    else void pollRecords()
    return outcome.ok
  }

  if (pendingWithdrawal()) void pollRecords()
  return {
    pendingAmount,
    /** Leaves the page once the withdrawal is accepted. Otherwise the user has already been shown the reason. */
    async send(money: string) {
      if (isSending) return void msg('正在提交，请稍候')
      isSending = true
      const isAccepted = await requestWithdrawal(money)
      isSending = false
      if (isAccepted) await leaveAfter(ACCEPTED_MESSAGE)
      else refresh()
    },
  }
}
