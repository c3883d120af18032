import { computed, ref } from 'vue'
import { useAnswer } from '@/kit/answer'
import { ask } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { openPage, usePage } from '@/kit/pages'
import { NOT_CHOSEN, stateOf, wayOf } from '@/orders/refundCases'
import { refund_cancel, refund_detail, refund_reasons, return_address } from '@/types/endpoints'
import { RefundMethod, RefundState, RefundType, type OrderRefund } from '@/types/refund'
import { sendForm } from '@/utils/sendOnce'

const TIME_TO_READ = 2000
const { refused, approved, failed, cancelled } = RefundState

/** A request of the buyer with what its page tells of it, and what the buyer can do next. */
export function useRefundDetail(id: string, isrefund?: string) {
  const { leave } = usePage()
  const refund = useAnswer(() => call('GET', refund_detail, { id }))
  const reasons = useAnswer(() => call('GET', refund_reasons))
  const addresses = useAnswer(() => call('GET', return_address, { returnId: id }), [])

  const kindOf = (it: OrderRefund) => Number(it.refundType ?? isrefund)
  const isReturn = (it: OrderRefund) => kindOf(it) === RefundType.goods

  /** Both lists may use the same codes, so that of the kind comes first. */
  const reason = computed(() => {
    if (!refund.data) return undefined
    const { refund: forMoney = [], reason: forGoods = [] } = reasons.data ?? {}
    const options = isReturn(refund.data) ? [...forGoods, ...forMoney] : [...forMoney, ...forGoods]
    const { refundReason } = refund.data
    return options.find(({ value }) => String(value) === String(refundReason))?.label ?? refundReason?.toString()
  })
  const address = computed(() => {
    const isSent =
      refund.data && isReturn(refund.data) && ![refused, cancelled].some((it) => it === stateOf(refund.data!))
    return isSent ? addresses.data?.[0] : undefined
  })

  async function show() {
    if (!reasons.data) void reasons.load()
    await refund.load()
    if (refund.data && isReturn(refund.data) && stateOf(refund.data) >= approved) void addresses.load()
  }

  const isCancelled = ref(false)
  async function hasArrived(): Promise<boolean | undefined> {
    const answer = await call('GET', refund_detail, { id })
    return answer.ok ? answer.data && stateOf(answer.data) === cancelled : undefined
  }
  const cancel = oneAtATime(async () => {
    const agrees = await ask({ title: '提示', content: '您确定要取消售后申请吗？', confirmText: '确定' })
    if (!agrees || !(await sendForm(refund_cancel, { refundId: id }, id, hasArrived, 'GET')).ok) return
    isCancelled.value = true
    msg('售后申请取消成功')
    setTimeout(leave, TIME_TO_READ)
  })

  const actions = computed(() => {
    if (!refund.data || isCancelled.value) return {}
    const [state, way] = [stateOf(refund.data), wayOf(refund.data)]
    const isApproved = isReturn(refund.data) && state === approved
    const query = { id, isrefund: kindOf(refund.data) }
    return {
      cancel: state !== refused && state < failed ? cancel : undefined,
      send:
        isApproved && way === RefundMethod.byCourier ? () => openPage('mine/refund/express/express', query) : undefined,
      choose:
        isApproved && way === NOT_CHOSEN && !Number(refund.data.isAppraisal)
          ? () => openPage('mine/refund/applyRefund/applyRefund', { ...query, refundMethod: 5 })
          : undefined,
    }
  })

  return { refund, reason, address, actions, isCancelling: cancel.isRunning, show }
}
