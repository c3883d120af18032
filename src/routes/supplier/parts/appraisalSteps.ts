import type { ProgressStep } from '@/orders/progressSteps'
import type { ParcelDetail } from '@/types/sales'

/** Steps of a parcel that is appraised. `deliverState` is the number of the current step, starting at 1. */
const stepNames = ['待发货', '运输中', '鉴定中', '鉴定完毕']
type AppraisedParcel = Pick<ParcelDetail, 'deliverState'>
export const currentStepName = ({ deliverState }: AppraisedParcel) => stepNames[deliverState - 1] ?? ''
/** Whether the seller has shipped the parcel to the appraisal centre. */
export const isShippedToCentre = ({ deliverState }: AppraisedParcel) => deliverState > 1
export const toAppraisalSteps = ({ deliverState }: AppraisedParcel): ProgressStep[] =>
  stepNames.map((label, index) => ({ label, isReached: deliverState > index }))
