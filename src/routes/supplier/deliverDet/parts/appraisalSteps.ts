import type { Step } from '@/orders/progressSteps'
import { OrderState } from '@/types/order'
import type { ParcelDetail } from '@/types/sales'

const LAST_OF_PRESCRIPTION = 29

/** An order that has left its way is nowhere in the appraisal. */
export const hasSteps = ({ state }: Pick<ParcelDetail, 'state'>) =>
  (state >= OrderState.unpaid && state <= OrderState.completed) ||
  (state >= OrderState.toPrescribe && state <= LAST_OF_PRESCRIPTION)

const names = ['待发货', '运输中', '鉴定中', '鉴定完毕']
type InAppraisal = Pick<ParcelDetail, 'deliverState'>
export const stepName = ({ deliverState }: InAppraisal) => names[Number(deliverState) - 1] ?? ''
export const appraisalSteps = ({ deliverState }: InAppraisal): Step[] =>
  names.map((label, index) => ({ label, reached: Number(deliverState) > index }))
