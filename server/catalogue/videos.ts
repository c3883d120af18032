import type { MaterialVideo } from '../../src/types/catalogue'

export interface RecordVideo extends MaterialVideo {
  recordLibraryId: number
  uid: number
  /** One of `ContentReviewState`. */
  state: number
}
