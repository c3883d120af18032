import { hospital } from '@/kit/settings'

/** Who stands behind the consultations, as all documents name them. */
export const party = `${hospital.name}（由${hospital.station}运营）`
export const telephone = hospital.telephone
/** The documents of a real hospital take the place of these. */
export const SAMPLE = '本文为示例文本，仅用于演示，不构成真实的医疗服务条款。'
