import { computed, reactive, ref } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { offline_balance, wallet_summary } from '@/types/endpoints'
import { isOn, isWalletOpen } from '@/utils/config'
import { cents } from '@/utils/money'

const balances = ['wallet', 'offline'] as const
export type Balance = (typeof balances)[number]

/** The user's balances, and the one that pays the order. Defaults to the first with money, starting with the wallet. */
export function useBalances() {
  const wallet = useAnswer(() => call('POST', wallet_summary))
  const offline = useAnswer(() => call('POST', offline_balance))
  /** Balances that the shop accepts. */
  const open = computed(() => [
    ...(isWalletOpen() ? [wallet] : []),
    ...(isOn('is_open_OfflinePayment') ? [offline] : []),
  ])
  /** Undefined until loaded. */
  const amounts = computed(() => ({ wallet: wallet.data?.all, offline: offline.data?.kybalance }))
  const choice = ref<Balance | 'none'>()
  /** True after the first load, even if it failed. */
  const isSettled = ref(false)

  const has = (balance: Balance) => cents(amounts.value[balance]) > 0
  const used = computed(() => {
    if (choice.value === undefined) return balances.find(has)
    return choice.value !== 'none' && has(choice.value) ? choice.value : undefined
  })

  return reactive({
    amounts,
    used,
    isOpen: computed(() => open.value.length > 0),
    isLost: computed(() => open.value.some((it) => it.waiting === 'failed')),
    /** Balances that the user can select. */
    offered: computed(() => balances.filter((it) => (it === 'wallet' ? isWalletOpen() : has(it)))),
    amount: computed(() => used.value && amounts.value[used.value]),
    choose: (balance: Balance | 'none') => void (choice.value = balance),
    isSettled,
    async load() {
      await Promise.all(open.value.map((it) => it.load()))
      isSettled.value = true
    },
  })
}
