import type { Code, Id } from './account'

/** Users can apply to be certified as an artist, a publisher or a record shop. */
export const CertificationType = { artist: 1, publisher: 2, shop: 3 } as const
export const CertificationState = { waiting: 1, passed: 2, refused: 3 } as const

/** Fields of the application form. Each `CertificationType` uses some of them. */
export type CertificationFields = {
  /** Artists and shops only. */
  contactName?: string
  phone?: string
  mail?: string
  /** Phone number of the artist's agency. */
  brokerPhone?: string
  /** Address of the record shop. */
  address?: string
  /** Business licence; publishers and shops only. */
  publicationLicenceUrl?: string
  /** Second licence of a publisher. The app has no input for it and sends it back unchanged. */
  businessLicenseUrl?: string
  /** ID document or work pass. */
  identityCardUrl?: string
}
export type CertificationApplication = CertificationFields & {
  id?: Id
  /** One of `CertificationState`. */
  state?: number
  /** Reviewer's comment. */
  remarks?: string
}
/** `type` is one of `CertificationType`. */
export type CertificationDraft = CertificationFields & { id?: Id; type: Code }
