import { AppraisalType } from '@/types/checkout'

export const appraisalOptions = [
  { label: '瑕疵鉴定', value: AppraisalType.defects },
  { label: '真伪鉴定', value: AppraisalType.authenticity },
]
