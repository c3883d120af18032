import type { Step } from '@/orders/progressSteps'
import type { ParcelDetail } from '@/types/sales'

const names = ['待发货', '运输中', '鉴定中', '鉴定完毕']
type InAppraisal = Pick<ParcelDetail, 'deliverState'>
export const stepName = ({ deliverState }: InAppraisal) => names[deliverState - 1] ?? ''
export const appraisalSteps = ({ deliverState }: InAppraisal): Step[] =>
  names.map((label, index) => ({ label, reached: deliverState > index }))
