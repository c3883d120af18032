import { AppraisalType } from '@/types/checkout'

/** What a record can be appraised for. */
export const appraisals = [
  { label: '瑕疵鉴定', value: AppraisalType.defects },
  { label: '真伪鉴定', value: AppraisalType.authenticity },
]
