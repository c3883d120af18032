import type { Page } from './pages'
import { phone } from './phone/services'

/** Asks the page for its card and hands it to the phone's share sheet. */
export function sharePage(page: Page) {
  const card = page.share?.()
  if (card) void phone.share(card)
}
