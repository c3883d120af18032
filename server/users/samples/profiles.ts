import { dictionaries } from '../../catalogue/dictionaries'
import type { World } from '../../world'
import type { People } from './people'

const genresAt = (places: number[]) => places.flatMap((place) => dictionaries.music_type[place] ?? [])

/** Adds profiles and privacy settings for a few users. */
export function addSampleProfiles(
  { profiles, hiddenSections }: Pick<World, 'profiles' | 'hiddenSections'>,
  { writerIds, sampleUserId }: People,
) {
  const [shopkeeper, collector] = writerIds as [number, number]
  profiles.set(shopkeeper, {
    shopBrief: '<p>杭州小河边的一间地下室，十九年，一万两千张。</p><p>周一休息，其余时间都在擦唱片。</p>',
    shopImg: '/pictures/photo/shelf-301.svg',
    brief: '<p>杭州小河边的一间地下室，十九年，一万两千张。周一休息，其余时间都在擦唱片。</p>',
    interactImg: '/pictures/photo/crates-301.svg',
  })
  profiles.set(sampleUserId, {
    ...profiles.get(sampleUserId),
    brief: '<p>走到哪里听到哪里，唱片只买带得回家的。</p>',
    params: JSON.stringify({ musicType: genresAt([0, 4]), musicTypeWant: genresAt([7]) }),
  })
  hiddenSections.set(shopkeeper, { showOrHide: 1 })
  hiddenSections.set(collector, { showOrHideHave: 1, showOrHideWant: 1 })
}
