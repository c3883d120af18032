import { browse_save, footprint_save, share_record } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'

/** What the shop hears of visits and shares, also of visitors without an account. Nothing here shows it so far. */
export function visitRoutes({ post }: Endpoints) {
  post(browse_save, () => null)
  post(footprint_save, () => null)
  post(share_record, () => null)
}
