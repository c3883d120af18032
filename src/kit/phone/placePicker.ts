/** The browser has no map to choose a place on: a page with a list of places stands in for it. */
import { openPage } from '../pages'
import type { ChosenPlace } from './shell'

let answer = (_place?: ChosenPlace) => {}

/** Settles when the page closes. */
export const choosePlace = () =>
  new Promise<ChosenPlace | undefined>((resolve) => {
    answer = resolve
    openPage('plugin-private://place-picker/index')
  })

export const answerPlace = (place?: ChosenPlace) => answer(place)
