import type { ShareChannel } from '@/types/payment'
import { pathTo, usePage, type CreateShareCard, type Page } from './pages'
import { phone } from './phone/services'
import { companionProgram } from './settings'

/**
 * Makes the page shareable: its navigation bar then shows a share button. `card` is called when the user shares the
 * page.
 */
export function onShare(createCard: CreateShareCard) {
  usePage().page.createShareCard = createCard
}

/**
 * Shares a page through the phone's share sheet or, with `chosen`, directly to that channel. The page needn't be open.
 */
export function sharePage(
  { createShareCard, route: pageRoute }: Pick<Page, 'createShareCard' | 'route'>,
  chosenChannel?: ShareChannel,
) {
  if (!createShareCard) return
  void phone.share((channel) => {
    const { route = pageRoute, query, ...card } = createShareCard(channel)
    return { ...card, program: { ...companionProgram, path: pathTo(route, query) } }
  }, chosenChannel)
}
