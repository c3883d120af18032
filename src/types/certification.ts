import type { Id } from './account'

/** The roles in which users can be certified. */
export const CertificationType = { artist: 1, publisher: 2, shop: 3 } as const
/** How far the review has come; without any of them nobody has applied. */
export const CertificationState = { waiting: 1, passed: 2, refused: 3 } as const

/** What users say of themselves for a role; each role asks for some of it. */
export type CertificationFields = {
  /** Not for publishers. */
  contactName?: string
  phone?: string
  mail?: string
  /** The artist's agency. */
  brokerPhone?: string
  /** Where the record shop is. */
  address?: string
  /** The business licence, of publishers and shops. */
  publicationLicenceUrl?: string
  /** A second one, which publishers may have left elsewhere. */
  businessLicenseUrl?: string
  /** A proof of identity, or a pass of the workplace. */
  identityCardUrl?: string
}
export type CertificationApplication = CertificationFields & {
  id?: Id
  /** See CertificationState. */
  state?: number
  /** What the reviewer has to say. */
  remarks?: string
}
/** `type` is a CertificationType. */
export type CertificationDraft = CertificationFields & { id?: Id; type: Id }
