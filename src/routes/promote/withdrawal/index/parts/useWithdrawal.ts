import { onScopeDispose, ref } from 'vue'
import { showConfirm } from '@/kit/dialogs'
import { call, callOrNotify } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { getStorage, removeStorage, setStorage, type StoredData } from '@/kit/storage'
import { sendForm } from '@/sending/sendForm'
import { withdraw, withdraw_list } from '@/types/endpoints'
import type { WithdrawRecord } from '@/types/withdrawal'
import { toCents, formatMoney } from '@/utils/money'

type PendingWithdrawal = StoredData['openWithdrawal']

const ACCEPTED_MESSAGE = '您的提现申请已受理，请等待平台打款'
const POLL_INTERVAL_MS = 2000
/** A withdrawal that the server's records don't contain after this time counts as never received. */
const EXPIRY_MS = 10 * 60_000

/** The latest ten withdrawals. */
const firstPage = { page: 1, limit: 10 }
/** Identifies a withdrawal, as the records have no ids. */
const recordKey = ({ time, money, balance }: WithdrawRecord) => [time, money, balance].join()

/**
 * Whether the server's records, latest first, contain the pending withdrawal. `before` is the key of the record that
 * was the latest when the withdrawal was sent. Only newer records are compared.
 */
function hasArrived({ money, before }: PendingWithdrawal, records: WithdrawRecord[] = []): boolean {
  const previousIndex = records.findIndex((it) => recordKey(it) === before)
  const newerRecords = previousIndex < 0 ? records : records.slice(0, previousIndex)
  return newerRecords.some((it) => toCents(it.money) === toCents(money))
}

/**
 * Returns the pending withdrawal unless it has expired. It is stored on the device, so that it survives closing the
 * page and reloading the app.
 */
function pendingWithdrawal(): PendingWithdrawal | undefined {
  const withdrawal = getStorage('openWithdrawal') || undefined
  return withdrawal && Date.now() - withdrawal.since < EXPIRY_MS ? withdrawal : undefined
}
/** Shared by all instances of the page, because the user may reopen it while a request is in flight. */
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
  async function pollRecords() {
    if (isPolling) return
    isPolling = true
    for (let pending = pendingWithdrawal(); pending && !isPageClosed.value; pending = pendingWithdrawal()) {
      pendingAmount.value = pending.money
      const response = isActive.value && !isSending ? await call('GET', withdraw_list, firstPage) : undefined
      if (response?.ok && hasArrived(pending, response.data)) {
        clearPending()
        msg(ACCEPTED_MESSAGE)
      } else await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL_MS))
    }
    isPolling = false
    if (isPageClosed.value) return
    pendingAmount.value = undefined
    refresh()
  }

  /** Resolves to true if the server has accepted the withdrawal. */
  async function requestWithdrawal(money: string): Promise<boolean> {
    const previous = pendingWithdrawal()
    const previousAmount = previous && formatMoney(previous.money)
    const content = `${previousAmount} 元的提现申请还在确认中，重复提交可能会提现两次。`
    if (previous && !(await showConfirm({ content, cancelText: '再等等', confirmText: '继续提现' }))) return false

    const response = await callOrNotify('GET', withdraw_list, firstPage)
    if (!response.ok) return false
    const { data: records = [] } = response
    if (previous && hasArrived(previous, records)) {
      clearPending()
      msg(`${previousAmount} 元的提现申请已受理，本次未提交`)
      return false
    }
    const before = records[0] && recordKey(records[0])
    const withdrawal = { money, before, since: Date.now() }
    setStorage('openWithdrawal', withdrawal)
    async function findOnServer() {
      const latest = await call('GET', withdraw_list, firstPage)
      return latest.ok ? hasArrived(withdrawal, latest.data) : undefined
    }
    // The key distinguishes the withdrawal from earlier ones of the same amount.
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
