import { computed, ref } from 'vue'
import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { oneAtATime } from '@/kit/oneAtATime'
import { usePage } from '@/kit/pages'
import { METHOD_NOT_CHOSEN, refundStateOf, returnMethodOf } from '@/orders/refundCases'
import { sendIrreversible } from '@/sending/sendIrreversible'
import { refund_cancel, refund_detail, refund_reasons, return_address } from '@/types/endpoints'
import { RefundMethod, RefundState, RefundType, type OrderRefund } from '@/types/refund'

/** Time to read the success message before the page closes. */
const SUCCESS_MESSAGE_MS = 2000
const { refused, approved, failed, cancelled } = RefundState

const isReturn = ({ refundType }: OrderRefund) => refundType === RefundType.goods

/** Returns the button for the buyer's next step in an approved return: selecting the return method, or shipping. */
function nextActionOf(refund: OrderRefund) {
  if (!isReturn(refund) || refundStateOf(refund) !== approved) return undefined
  const query = { id: refund.id, isrefund: refund.refundType }
  if (returnMethodOf(refund) === RefundMethod.byCourier)
    return { label: '填写物流信息', to: 'mine/refund/express/express', query }
  // After an appraisal, the buyer can't select a return method.
  if (returnMethodOf(refund) !== METHOD_NOT_CHOSEN || refund.isAppraisal) return undefined
  return { label: '选择退货方式', to: 'mine/refund/applyRefund/applyRefund', query: { ...query, refundMethod: 5 } }
}

/** `isrefund`, one of `RefundType`, is used if the response lacks `refundType`. */
export function useRefundDetail(id: string, isrefund?: string) {
  const { page, leaveAfter } = usePage()
  const refundResource = useResource(() => call('GET', refund_detail, { id }))
  const reasons = useResource(() => call('GET', refund_reasons))
  const returnAddresses = useResource(() => call('GET', return_address, { returnId: id }), [])
  /** The after-sales request. While it is loading, the data that the opening page has passed, if any. */
  const refund = computed(() => {
    const previewRow =
      refundResource.loadState === 'loading' ? (page.preview?.row as OrderRefund | undefined) : undefined
    const currentRefund = refundResource.data ?? previewRow
    return currentRefund && { ...currentRefund, refundType: currentRefund.refundType ?? Number(isrefund) }
  })

  /** Text of the buyer's reason. Refunds and returns may use the same codes, so the list for this type comes first. */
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
    await refundResource.load()
    if (refund.value && hasReturnAddress(refund.value)) void returnAddresses.load()
  }

  const hasCancelled = ref(false)
  /** Resolves to undefined if the request fails to load. */
  const checkCancelled = async () =>
    (await refundResource.load()) ? refundStateOf(refundResource.data!) === cancelled : undefined
  const cancel = oneAtATime(async () => {
    const isConfirmed = await showConfirm({ content: '您确定要取消售后申请吗？' })
    if (!isConfirmed || !(await sendIrreversible(refund_cancel, { refundId: id }, checkCancelled, { method: 'GET' })))
      return
    hasCancelled.value = true
    await leaveAfter('售后申请取消成功', SUCCESS_MESSAGE_MS)
  })
  const canCancel = computed(() => {
    const state = refund.value && refundStateOf(refund.value)
    return state !== undefined && state !== refused && state < failed && !hasCancelled.value
  })

  return {
    refund,
    refundResource,
    reason,
    address,
    nextAction: computed(() => refund.value && nextActionOf(refund.value)),
    canCancel,
    cancel,
    load,
  }
}
