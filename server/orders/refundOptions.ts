import type { RefundOptions } from '../../src/types/refund'

const toOptions = (labels: string) => labels.split('、').map((label, index) => ({ label, value: index + 1 }))

/**
 * Options in the after-sales forms. The app hides the reasons about prescriptions (审方) and the last three couriers.
 */
export const refundOptions = {
  /** Reasons for a refund without a return. */
  refund: toOptions('不想要了、信息填错，重新拍、审方未通过、审方超时、迟迟没有发货、商品缺货、协商一致退款、其他原因'),
  /** Reasons for returning goods. */
  reason: toOptions(
    '唱片有划痕或跳针、封套破损、版本与描述不符、发错或漏发、审方未通过、唱片翘曲变形、七天无理由退货、其他原因',
  ),
  /** Couriers. */
  express: toOptions(
    '顺丰速运、中通快递、圆通速递、韵达快递、申通快递、京东物流、邮政EMS、极兔速递、门店自送、同城配送、无需物流',
  ),
} satisfies RefundOptions

/**
 * Code of 其他原因 (other), the last reason in both lists. When the server acts for a seller, it refuses this reason
 * without photos.
 */
export const OTHER_REASON = refundOptions.refund.length
