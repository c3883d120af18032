import type { MaterialVideo } from '../../src/types/catalogue'

export interface RecordVideo extends MaterialVideo {
  recordLibraryId: number
  uid: number
  /** See ContentReviewState. */
  state: number
}
