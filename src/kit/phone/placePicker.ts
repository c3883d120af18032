/** Stand-in for choosing a place on a map, which a browser can't offer: opens a page with a list of places. */
import { openPage } from '../pages'
import type { ChosenPlace } from './shell'

let resolveChoice = (_place?: ChosenPlace) => {}

/** Resolves when the page closes: to the chosen place, or to undefined if there is none. */
export const choosePlace = () =>
  new Promise<ChosenPlace | undefined>((resolve) => {
    resolveChoice = resolve
    openPage('plugin-private://place-picker/index')
  })

/** Resolves the promise of `choosePlace`. */
export const finishPlaceChoice = (place?: ChosenPlace) => resolveChoice(place)
