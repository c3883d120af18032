import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { library_all, shop_products, singer_info } from '@/types/endpoints'
import { loadDictionary } from '@/utils/dictionaries'
import { useReleases } from './useReleases'

/** Number of products shown; "更多" opens the whole list. */
const PRODUCT_COUNT = 3

export function useArtist(id: string) {
  const artist = useResource(() => call('GET', singer_info, { id }))
  // `isCordLibrary: 0` excludes records.
  const products = useResource(
    () => call('GET', shop_products, { page: 1, limit: PRODUCT_COUNT, starId: id, isCordLibrary: 0 }),
    [],
  )
  const releases = useReleases(id)
  const unofficialVersions = useResource(async () => {
    const dictionary = await loadDictionary('officially_issued')
    if (!dictionary.ok) return dictionary
    // The dictionary should contain a single item for unofficial releases. If there are several, the last one applies.
    const unofficialItem = dictionary.data?.filter((it) => it.dictName.includes('非正式')).at(-1)
    if (!unofficialItem) return { ok: true, data: [] }
    return call('GET', library_all, {
      starId: id,
      // Versions of any record.
      pid: -1,
      selectTypeList: JSON.stringify([{ type: 'officially_issued', value: unofficialItem.id }]),
    })
  }, [])

  function load() {
    for (const resource of [artist, products, releases, unofficialVersions]) void resource.load()
  }
  return { artist, products, releases, unofficialVersions, load }
}
