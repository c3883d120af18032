import { computed, reactive } from 'vue'
import { usePictures } from '@/forms/formPictures'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import { useSubmit } from '@/sending/submit'
import { order_detail, refund_save } from '@/types/endpoints'
import type { Order } from '@/types/order'
import { type OrderRefund, RefundType, type RefundOption, type RefundDraft } from '@/types/refund'
import { ensureConfig, isFlagOn } from '@/utils/config'
import { formatCents } from '@/utils/money'
import { refund as requestMessagePermission } from '@/utils/requestmessage'
import {
  selectAllLines,
  countNewlyRequested,
  refundedPoints,
  refundParcels,
  type SelectedLine,
  refundInCents,
} from './refundableGoods'
import { useRefundSelection } from './useRefundSelection'

const MAX_PROOFS = 3
/** Time to read the success message before the page closes. */
const SUCCESS_MESSAGE_MS = 2000

/** State of the form for a new after-sales request. `isrefund` is one of `RefundType`. */
export function useRefundRequest(id: string, isrefund: string) {
  const { page, leaveAfter } = usePage()
  const isReturn = Number(isrefund) === RefundType.goods
  const order = useResource(async () => {
    await ensureConfig()
    return call('GET', order_detail, { id })
  })
  /** Whether the buyer can select items of the order. Otherwise the request covers the whole order. */
  const canSelectItems = computed(() => isFlagOn('is_open_multiple_refund'))
  const selection = useRefundSelection(() => order.data)
  const form = reactive({
    reason: undefined as RefundOption | undefined,
    goodState: undefined as RefundOption | undefined,
    method: undefined as RefundOption | undefined,
    remarks: '',
  })
  const proofs = usePictures(MAX_PROOFS, { maxPerSelection: MAX_PROOFS, successMessage: '上传成功' })

  /** Refund amount in cents. */
  const allMoney = computed(() =>
    order.data ? refundInCents(order.data, canSelectItems.value ? selection.selectedLines : undefined) : 0,
  )
  /** Points refunded for the selected items or, without a selection, for the whole order. */
  const refundPoints = computed(() => {
    const hasSelection = canSelectItems.value && selection.selectedLines.length > 0
    return order.data ? refundedPoints(hasSelection ? selection.selectedLines : selectAllLines(order.data)) : 0
  })

  function missingFieldMessage(): string | undefined {
    if (canSelectItems.value && selection.selectedLines.length === 0) return '请您选择退款商品'
    if (isReturn && !form.goodState) return '请您填写货物状态'
    if (isReturn && !form.method) return '请您填写退货方式'
    return form.reason ? undefined : '请您填写退款原因'
  }
  const createDraft = (): Omit<RefundDraft, 'imgUrl'> => ({
    refundType: Number(isrefund),
    orderId: id,
    refundReason: form.reason!.value,
    remarks: form.remarks,
    refundMoney: allMoney.value > 0 ? formatCents(allMoney.value) : 0,
    ...(canSelectItems.value && { jsonStr: JSON.stringify(refundParcels(selection.selectedLines)) }),
    ...(isReturn && { refundGoodState: form.goodState!.value, refundMethod: form.method!.value }),
    apiType: 1,
  })

  /**
   * Checks whether the server has received the after-sales request: the order has a new one of this type, with at least
   * the selected quantities. Resolves to undefined if the order fails to load.
   */
  async function checkArrival(orderBefore: Order, selectedLines: SelectedLine[]): Promise<boolean | undefined> {
    const response = await call('GET', order_detail, { id })
    const currentOrder = response.ok ? response.data : undefined
    if (!currentOrder) return undefined
    const earlierIds = new Set(orderBefore.orderRefundList?.map((it) => String(it.id)))
    const isNew = (it: OrderRefund) =>
      !earlierIds.has(String(it.id)) && Number(it.refundType ?? isrefund) === Number(isrefund)
    if (!currentOrder.orderRefundList?.some(isNew)) return false
    // Empty if the response lacks the quantities.
    const newQuantities = countNewlyRequested(orderBefore, currentOrder)
    return (
      newQuantities.size === 0 ||
      selectedLines.every(({ key, refundQuantity }) => (newQuantities.get(key) ?? 0) >= refundQuantity)
    )
  }

  const saveRefund = useSubmit(async (context) => {
    const orderBefore = order.data
    const message = missingFieldMessage()
    if (!orderBefore || message) return void msg(message)
    const pictureUrls = await proofs.waitForUploads(context)
    if (!pictureUrls) return
    await requestMessagePermission()
    const draft = { ...createDraft(), imgUrl: pictureUrls.join(',') }
    const selectedLines = canSelectItems.value ? selection.selectedLines : []
    const outcome = await sendForm(refund_save, draft, {
      page,
      key: id,
      findOnServer: () => checkArrival(orderBefore, selectedLines),
      title: '正在申请',
    })
    if (!outcome.ok && outcome.reason !== 'earlier-draft-kept') return
    await leaveAfter(outcome.ok ? '售后申请提交成功' : undefined, SUCCESS_MESSAGE_MS)
  })

  void order.load()
  return { order, canSelectItems, selection, form, proofs, allMoney, refundPoints, saveRefund }
}
