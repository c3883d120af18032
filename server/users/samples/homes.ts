import type { World } from '../../world'
import type { People } from './people'

/** How some people have set up their pages, and what they hide there. */
export function addSampleHomes({ profiles, hidden }: Pick<World, 'profiles' | 'hidden'>, { fans }: People) {
  const [shopkeeper, collector] = fans as [number, number]
  profiles.set(shopkeeper, {
    shopBrief: '<p>杭州小河边的一间地下室，十九年，一万两千张。</p><p>周一休息，其余时间都在擦唱片。</p>',
    shopImg: '/pictures/photo/shelf-301.svg',
  })
  hidden.set(shopkeeper, { showOrHide: 1 })
  hidden.set(collector, { showOrHideHave: 1, showOrHideWant: 1 })
}
