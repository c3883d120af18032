import type { ShareChannel } from '@/types/payment'
import { pathTo, usePage, type CreateShareCard, type Page } from './pages'
import { phone } from './phone/services'
import { companionProgram } from './settings'

/** Makes the page shareable: shows a share button in its navigation bar. `createCard` runs when the user taps it. */
export function onShare(createCard: CreateShareCard) {
  usePage().page.createShareCard = createCard
}

/** Shares a page to a channel that the user selects, or directly to `chosenChannel`. Does nothing without `onShare`. */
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
