import { computed, ref } from 'vue'
import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage } from '@/kit/pages'
import { METHOD_NOT_CHOSEN, refundStateOf, returnMethodOf } from '@/orders/refundCases'
import { sendStep } from '@/sending/sendStep'
import { refund_cancel, refund_detail, refund_reasons, return_address } from '@/types/endpoints'
import { RefundMethod, RefundState, RefundType, type OrderRefund } from '@/types/refund'

const READING_MS = 2000
const { refused, approved, failed, cancelled } = RefundState

const isReturn = ({ refundType }: OrderRefund) => refundType === RefundType.goods

function nextActionOf(refund: OrderRefund) {
  if (!isReturn(refund) || refundStateOf(refund) !== approved) return undefined
  const query = { id: refund.id, isrefund: refund.refundType }
  if (returnMethodOf(refund) === RefundMethod.byCourier)
    return { label: '填写物流信息', to: 'mine/refund/express/express', query }
  if (returnMethodOf(refund) !== METHOD_NOT_CHOSEN || refund.isAppraisal) return undefined
  return { label: '选择退货方式', to: 'mine/refund/applyRefund/applyRefund', query: { ...query, refundMethod: 5 } }
}

/** Data and actions for the details of an after-sales request. `isrefund` replaces a missing `refundType`. */
export function useRefundDetail(id: string, isrefund?: string) {
  const { page, leaveAfter } = usePage()
  const record = useResource(() => call('GET', refund_detail, { id }))
  const reasons = useResource(() => call('GET', refund_reasons))
  const returnAddresses = useResource(() => call('GET', return_address, { returnId: id }), [])
  const refund = computed(() => {
    const previewRow = record.loadState === 'loading' ? (page.preview?.row as OrderRefund | undefined) : undefined
    const currentRefund = record.data ?? previewRow
    return currentRefund && { ...currentRefund, refundType: currentRefund.refundType ?? Number(isrefund) }
  })

  /** Text of the refund reason. Both lists may use the same codes, so the one for this type of request comes first. */
  const reason = computed(() => {
    if (!refund.value) return undefined
    const { refund: refundReasons = [], reason: returnReasons = [] } = reasons.data ?? {}
    const options = isReturn(refund.value) ? [...returnReasons, ...refundReasons] : [...refundReasons, ...returnReasons]
    const { refundReason } = refund.value
    return options.find(({ value }) => String(value) === String(refundReason))?.label ?? refundReason?.toString()
  })

  /** Only returns that the seller has approved have a return address. */
  const hasReturnAddress = (it: OrderRefund) =>
    isReturn(it) && refundStateOf(it) >= approved && refundStateOf(it) !== cancelled
  const address = computed(() =>
    refund.value && hasReturnAddress(refund.value) ? returnAddresses.data?.[0] : undefined,
  )

  async function load() {
    if (!reasons.data) void reasons.load()
    await record.load()
    if (refund.value && hasReturnAddress(refund.value)) void returnAddresses.load()
  }

  const hasCancelled = ref(false)
  const checkCancelled = async () => ((await record.load()) ? refundStateOf(record.data!) === cancelled : undefined)
  const cancel = oneAtATime(async () => {
    const isConfirmed = await showConfirm({ content: '您确定要取消售后申请吗？' })
    if (!isConfirmed || !(await sendStep(refund_cancel, { refundId: id }, checkCancelled, { method: 'GET' }))) return
    hasCancelled.value = true
    await leaveAfter('售后申请取消成功', READING_MS)
  })
  const canCancel = computed(() => {
    const state = refund.value && refundStateOf(refund.value)
    return state !== undefined && state !== refused && state < failed && !hasCancelled.value
  })

  return {
    refund,
    record,
    reason,
    address,
    nextAction: computed(() => refund.value && nextActionOf(refund.value)),
    canCancel,
    cancel,
    load,
  }
}
