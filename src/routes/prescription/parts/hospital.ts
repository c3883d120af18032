import { hospital } from '@/kit/settings'

/** Provider of the consultations, as named in the legal documents. */
export const providerName = `${hospital.name}（由${hospital.healthStation}运营）`
export const telephone = hospital.telephone
/** Notice in the sample documents, which are to be replaced by those of the actual hospital. */
export const SAMPLE_NOTICE = '本文为示例文本，仅用于演示，不构成真实的医疗服务条款。'
