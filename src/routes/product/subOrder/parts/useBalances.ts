import { computed, reactive, ref } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { offline_balance, wallet_summary } from '@/types/endpoints'
import { isFlagOn, isWalletOpen } from '@/utils/config'
import { toCents } from '@/utils/money'

const balanceKinds = ['wallet', 'offline'] as const
export type Balance = (typeof balanceKinds)[number]

/** The user's balances, and the one that pays the order. Defaults to the first with money, starting with the wallet. */
export function useBalances() {
  const wallet = useResource(() => call('POST', wallet_summary))
  const offline = useResource(() => call('POST', offline_balance))
  const acceptedBalances = computed(() => [
    ...(isWalletOpen() ? [wallet] : []),
    ...(isFlagOn('is_open_OfflinePayment') ? [offline] : []),
  ])
  /** Amount on each balance; undefined until loaded. */
  const amounts = computed(() => ({ wallet: wallet.data?.all, offline: offline.data?.kybalance }))
  /** Undefined until the buyer chooses. */
  const choice = ref<Balance | 'none'>()
  /** True after the first load, even if it failed. */
  const hasLoaded = ref(false)

  const hasMoney = (balance: Balance) => toCents(amounts.value[balance]) > 0
  const payingBalance = computed(() => {
    if (choice.value === undefined) return balanceKinds.find(hasMoney)
    return choice.value !== 'none' && hasMoney(choice.value) ? choice.value : undefined
  })

  return reactive({
    amounts,
    payingBalance,
    hasAcceptedBalances: computed(() => acceptedBalances.value.length > 0),
    hasFailed: computed(() => acceptedBalances.value.some((it) => it.loadState === 'failed')),
    /** The wallet can be selected even if it is empty. */
    selectableBalances: computed(() => balanceKinds.filter((it) => (it === 'wallet' ? isWalletOpen() : hasMoney(it)))),
    payingBalanceAmount: computed(() => payingBalance.value && amounts.value[payingBalance.value]),
    choose: (balance: Balance | 'none') => void (choice.value = balance),
    hasLoaded,
    async load() {
      await Promise.all(acceptedBalances.value.map((it) => it.load()))
      hasLoaded.value = true
    },
  })
}
