import { computed, reactive } from 'vue'
import { usePictures } from '@/forms/formPictures'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { msg } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { sendForm } from '@/sending/sendForm'
import { useSubmit } from '@/sending/submit'
import { order_detail, refund_save } from '@/types/endpoints'
import type { Order } from '@/types/order'
import { type OrderRefund, RefundType, type RefundChoice, type RefundDraft } from '@/types/refund'
import { ensureConfig, isFlagOn } from '@/utils/config'
import { yuan } from '@/utils/money'
import { refund as askForMessages } from '@/utils/requestmessage'
import { allOf, newlyRequested, pointsOf, refundParcels, type Returned, refundInCents } from './refundedGoods'
import { useReturned } from './useReturned'

const MAX_PROOFS = 3
const TIME_TO_READ = 2000

/** State of the buyer's after-sales request. Submits it only once, even after a dropped response. */
export function useRefundRequest(id: string, isrefund: string) {
  const { page, leaveAfter } = usePage()
  const isReturn = Number(isrefund) === RefundType.goods
  const order = useResource(async () => {
    await ensureConfig()
    return call('GET', order_detail, { id })
  })
  /** Whether single items can be refunded, with or without a return; otherwise only the whole order. */
  const multiple = computed(() => isFlagOn('is_open_multiple_refund'))
  const goods = useReturned(() => order.data)
  const form = reactive({
    reason: undefined as RefundChoice | undefined,
    goodState: undefined as RefundChoice | undefined,
    method: undefined as RefundChoice | undefined,
    remarks: '',
  })
  const proofs = usePictures(MAX_PROOFS, { maxPerSelection: MAX_PROOFS, successMessage: '上传成功' })

  const allMoney = computed(() =>
    order.data ? refundInCents(order.data, multiple.value ? goods.chosen : undefined) : 0,
  )
  const integral = computed(() => {
    const isChosen = multiple.value && goods.chosen.length > 0
    return order.data ? pointsOf(isChosen ? goods.chosen : allOf(order.data)) : 0
  })

  function missingField(): string | undefined {
    if (multiple.value && goods.chosen.length === 0) return '请您选择退款商品'
    if (isReturn && !form.goodState) return '请您填写货物状态'
    if (isReturn && !form.method) return '请您填写退货方式'
    return form.reason ? undefined : '请您填写退款原因'
  }
  const draft = (): Omit<RefundDraft, 'imgUrl'> => ({
    refundType: Number(isrefund),
    orderId: id,
    refundReason: form.reason!.value,
    remarks: form.remarks,
    refundMoney: allMoney.value > 0 ? yuan(allMoney.value) : 0,
    ...(multiple.value && { jsonStr: JSON.stringify(refundParcels(goods.chosen)) }),
    ...(isReturn && { refundGoodState: form.goodState!.value, refundMethod: form.method!.value }),
    apiType: 1,
  })

  /**
   * Whether the server has received the request: the order has a new one of this type, with at least the chosen
   * quantities.
   */
  async function hasArrived(before: Order, chosen: Returned[]): Promise<boolean | undefined> {
    const answer = await call('GET', order_detail, { id })
    const current = answer.ok ? answer.data : undefined
    if (!current) return undefined
    const earlierIds = new Set(before.orderRefundList?.map((it) => String(it.id)))
    const isNew = (it: OrderRefund) =>
      !earlierIds.has(String(it.id)) && Number(it.refundType ?? isrefund) === Number(isrefund)
    if (!current.orderRefundList?.some(isNew)) return false
    const newQuantities = newlyRequested(before, current)
    return (
      newQuantities.size === 0 ||
      chosen.every(({ key, refundQuantity }) => (newQuantities.get(key) ?? 0) >= refundQuantity)
    )
  }

  const saveRefund = useSubmit(async (sending) => {
    const before = order.data
    const problem = missingField()
    if (!before || problem) return void msg(problem)
    const pictures = await proofs.waitForUploads(sending)
    if (!pictures) return
    await askForMessages()
    const title = '正在申请'
    const request = { ...draft(), imgUrl: pictures.join(',') }
    const chosen = multiple.value ? goods.chosen : []
    const answer = await sendForm(refund_save, request, {
      page,
      key: id,
      findOnServer: () => hasArrived(before, chosen),
      title,
    })
    if (!answer.ok && answer.reason !== 'earlier-draft-kept') return
    await leaveAfter(answer.ok ? '售后申请提交成功' : undefined, TIME_TO_READ)
  })

  void order.load()
  return { order, multiple, goods, form, proofs, allMoney, integral, saveRefund }
}
