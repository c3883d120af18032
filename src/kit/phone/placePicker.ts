/** Stand-in for choosing a place on a map, which a browser can't offer: opens a page with a list of places. */
import { openPage } from '../pages'
import type { ChosenPlace } from './shell'

let resolveChoice = (_place?: ChosenPlace) => {}

/** Opens the list and resolves to the chosen place, or to undefined if the user goes back without one. */
export const choosePlace = () =>
  new Promise<ChosenPlace | undefined>((resolve) => {
    resolveChoice = resolve
    openPage('plugin-private://place-picker/index')
  })

/** Called by the page: ends `choosePlace`. */
export const finishPlaceChoice = (place?: ChosenPlace) => resolveChoice(place)
