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
  selectAll,
  newlyRequested,
  refundedPoints,
  refundParcels,
  type RefundSelection,
  refundInCents,
} from './refundedGoods'
import { useRefundSelection } from './useRefundSelection'

const MAX_PROOFS = 3
const READING_MS = 2000

/** State of the buyer's after-sales request. Submits it only once, even after a dropped response. */
export function useRefundRequest(id: string, isrefund: string) {
  const { page, leaveAfter } = usePage()
  const isReturn = Number(isrefund) === RefundType.goods
  const order = useResource(async () => {
    await ensureConfig()
    return call('GET', order_detail, { id })
  })
  /** Whether single items can be refunded, with or without a return; otherwise only the whole order. */
  const canSelectItems = computed(() => isFlagOn('is_open_multiple_refund'))
  const selection = useRefundSelection(() => order.data)
  const form = reactive({
    reason: undefined as RefundOption | undefined,
    goodState: undefined as RefundOption | undefined,
    method: undefined as RefundOption | undefined,
    remarks: '',
  })
  const proofs = usePictures(MAX_PROOFS, { maxPerSelection: MAX_PROOFS, successMessage: '上传成功' })

  const refundCents = computed(() =>
    order.data ? refundInCents(order.data, canSelectItems.value ? selection.selectedLines : undefined) : 0,
  )
  const refundPoints = computed(() => {
    const isChosen = canSelectItems.value && selection.selectedLines.length > 0
    return order.data ? refundedPoints(isChosen ? selection.selectedLines : selectAll(order.data)) : 0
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
    refundMoney: refundCents.value > 0 ? formatCents(refundCents.value) : 0,
    ...(canSelectItems.value && { jsonStr: JSON.stringify(refundParcels(selection.selectedLines)) }),
    ...(isReturn && { refundGoodState: form.goodState!.value, refundMethod: form.method!.value }),
    apiType: 1,
  })

  /**
   * Whether the server has received the request: the order has a new one of this type, with at least the chosen
   * quantities.
   */
  async function checkArrival(orderBefore: Order, selectedLines: RefundSelection[]): Promise<boolean | undefined> {
    const response = await call('GET', order_detail, { id })
    const currentOrder = response.ok ? response.data : undefined
    if (!currentOrder) return undefined
    const earlierIds = new Set(orderBefore.orderRefundList?.map((it) => String(it.id)))
    const isNew = (it: OrderRefund) =>
      !earlierIds.has(String(it.id)) && Number(it.refundType ?? isrefund) === Number(isrefund)
    if (!currentOrder.orderRefundList?.some(isNew)) return false
    const newQuantities = newlyRequested(orderBefore, currentOrder)
    return (
      newQuantities.size === 0 ||
      selectedLines.every(({ key, refundQuantity }) => (newQuantities.get(key) ?? 0) >= refundQuantity)
    )
  }

  const submit = useSubmit(async (sending) => {
    const orderBefore = order.data
    const message = missingFieldMessage()
    if (!orderBefore || message) return void msg(message)
    const pictureUrls = await proofs.waitForUploads(sending)
    if (!pictureUrls) return
    await requestMessagePermission()
    const title = '正在申请'
    const request = { ...createDraft(), imgUrl: pictureUrls.join(',') }
    const selectedLines = canSelectItems.value ? selection.selectedLines : []
    const outcome = await sendForm(refund_save, request, {
      page,
      key: id,
      findOnServer: () => checkArrival(orderBefore, selectedLines),
      title,
    })
    if (!outcome.ok && outcome.reason !== 'earlier-draft-kept') return
    await leaveAfter(outcome.ok ? '售后申请提交成功' : undefined, READING_MS)
  })

  void order.load()
  return { order, canSelectItems, selection, form, proofs, refundCents, refundPoints, submit }
}
