import { banner_list, material_library, merchant_default_store, merchant_detail, merchant_last_used, merchant_list } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'
import { banners } from '../data/banners'

/** Banners, stores and the videos about records. */
export function homeRoutes({ get }: Endpoints) {
  get(banner_list, (asked) => {
    const group = asked.text('code')
    return (banners[group] ?? []).map(({ type, content }, index) => ({ pic: `/pictures/banner/${group}-${index}.svg`, type, content }))
  })

  get(merchant_default_store, ({ world }) => world.stores.platformDefault())
  get(merchant_detail, (asked) => asked.world.stores.byId(asked.number('id')) ?? {})
  get(merchant_last_used, ({ world, user }) => (user && world.stores.lastUsedBy(user.id)) ?? {})
  get(merchant_list, (asked) => asked.world.stores.nearest(asked.number('lat'), asked.number('lng')))

  get(material_library, (asked) => {
    const record = asked.number('recordLibraryId')
    const videos = asked.world.videos.filter(({ recordLibraryId }) => !record || recordLibraryId === record)
    const isTop = asked.text('sortRules') === 'top'
    return { list: asked.page(videos.sort((a, b) => (isTop ? b.browseCount - a.browseCount : b.createDate.localeCompare(a.createDate)))) }
  })
}
