import type { ProgressStep } from '@/orders/progressSteps'
import type { ParcelDetail } from '@/types/sales'

const stepNames = ['待发货', '运输中', '鉴定中', '鉴定完毕']
type AppraisedParcel = Pick<ParcelDetail, 'deliverState'>
export const stepName = ({ deliverState }: AppraisedParcel) => stepNames[deliverState - 1] ?? ''
export const appraisalSteps = ({ deliverState }: AppraisedParcel): ProgressStep[] =>
  stepNames.map((label, index) => ({ label, isReached: deliverState > index }))
