import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import { library_all, shop_products, singer_info } from '@/types/endpoints'
import { loadDictionary } from '@/utils/dictionaries'
import { useReleases } from './useReleases'

/** The page has room for so many; its "更多" leads to the rest. */
const PRODUCTS = 3

/** An artist with releases and merchandise. */
export function useArtist(id: string) {
  const entry = useAnswer(() => call('GET', singer_info, { id }))
  const products = useAnswer(
    () => call('GET', shop_products, { page: 1, limit: PRODUCTS, starId: id, isCordLibrary: 0 }),
    [],
  )
  const releases = useReleases(id)
  const unofficial = useAnswer(async () => {
    const kinds = await loadDictionary('officially_issued')
    if (!kinds.ok) return kinds
    // There should be one; of several the last counts.
    const kind = kinds.data?.filter((it) => it.dictName.includes('非正式')).at(-1)
    if (!kind) return { ok: true, data: [] }
    return call('GET', library_all, {
      starId: id,
      pid: -1,
      selectTypeList: JSON.stringify([{ type: 'officially_issued', value: kind.id }]),
    })
  }, [])

  function load() {
    for (const part of [entry, products, releases, unofficial]) void part.load()
  }
  return { entry, products, releases, unofficial, load }
}
