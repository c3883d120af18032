import { timeInDays } from '../../time'
import type { Visits } from '../visits'

/** The sample user's browsing history: longer than a page, with some products on several days. */
const visitedProducts: [ago: number, products: number[]][] = [
  [9, [52, 7, 3]],
  [4, [54, 2, 51, 9]],
  [1, [58, 2, 6, 53, 10]],
  [0, [3, 51]],
]

export function addSampleVisits(visits: Visits, user: number) {
  for (const [ago, products] of visitedProducts) for (const id of products) visits.add(user, id, timeInDays(-ago))
}
