import { computed, reactive, ref, watch } from 'vue'
import { usePictures } from '@/forms/formPictures'
import { useAnswer, type Answered } from '@/kit/answer'
import { call, callAloud } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { pageBelow, usePage } from '@/kit/pages'
import { useSeller } from '@/selling/useSeller'
import type { Flag, Id } from '@/types/account'
import type { ListingDraft, StoredListing } from '@/types/consignment'
import { supplier_product_info } from '@/types/endpoints'
import { emptySale, saleFields, saleOf } from './sale'
import { useListingSender } from './useListingSender'

interface Kind {
  id?: string
  /** See ListingKind. */
  searchType: number
  /** Whether a new listing starts with the postage included. */
  isPostage: Flag
  /** What else the form can't do without. */
  needed?: Pick<Answered<object>, 'data' | 'missing' | 'load'>
  /** Fills in what only this kind has, once everything has come. */
  fill?: (stored?: StoredListing) => void
  /** The first thing that is missing. */
  problem: () => string | undefined
  /** What is sent beside the terms of the sale; `isChanged` as in `saleFields`. */
  fields: (stored?: StoredListing) => ListingDraft
  /** Whether a new listing names the changed price and stock as well. */
  tellsChanges: boolean
}

/**
 * The form in which a user offers something. There is none before everything has come that it fills in or sends: a lost
 * answer would empty a listing.
 */
export function useListingForm({ id, isPostage, needed, ...kind }: Kind) {
  const { leave } = usePage()
  const list = pageBelow<{ isRefresh: boolean }>()
  const sale = reactive(emptySale(isPostage))
  const pictures = usePictures(15)
  const editorContent = ref('')
  const isReady = ref(false)
  const { isPrompted, mustSell, seller } = useSeller()
  const deliver = useListingSender(kind.searchType, id)

  const readListing = (listing: Id) => call('GET', supplier_product_info, { id: listing })
  const stored = useAnswer<StoredListing>(() => (id ? readListing(id) : Promise.resolve({ ok: true, data: undefined })))
  const load = () => Promise.all([needed?.data || needed?.load(), stored.data || stored.load()])

  const hasAll = computed(
    () => (!needed || needed.data !== undefined) && (id ? stored.data !== undefined : stored.isKnown),
  )
  watch(hasAll, (is) => {
    if (!is || isReady.value) return
    if (stored.data) {
      Object.assign(sale, saleOf(stored.data))
      readStock = sale.stock
      pictures.restore(stored.data.files ?? [])
      editorContent.value = stored.data.editorContent ?? ''
    }
    kind.fill?.(stored.data)
    isReady.value = true
  })

  /** Copies may have been sold while their seller was writing: a stock that nobody has touched is read anew. */
  let readStock = ''
  async function currentListing(): Promise<StoredListing | undefined> {
    const before = stored.data
    if (!before || sale.stock !== readStock) return before
    const now = await callAloud('GET', supplier_product_info, { id: before.id })
    if (!now.ok) return undefined
    const stock = now.data?.skuList?.[0]?.stock
    readStock = sale.stock = String(stock ?? '')
    return { ...before, skuList: [{ ...before.skuList?.[0], stock }] }
  }

  const send = oneAtATime(async () => {
    const problem = kind.problem()
    if (problem) return void msg(problem)
    if (!id && !(await mustSell())) return
    const files = await pictures.ready()
    if (!files) return
    const known = await currentListing()
    if (id && !known) return
    const draft: ListingDraft = {
      ...known,
      ...saleFields(sale, Boolean(id) || kind.tellsChanges, known),
      pic: files[0],
      files,
      editorContent: editorContent.value || undefined,
      ...kind.fields(known),
    }
    if (!(await deliver(draft))) return
    msg(id ? '修改成功' : '商品发布成功')
    // Changed ones wait for their review too.
    if (list?.isRefresh === false) list.isRefresh = true
    leave()
  })

  // Who isn't a seller yet hears of it before they fill in everything, and once.
  let isToldOfSelling = Boolean(id)
  onShow(async () => {
    if (!isToldOfSelling) await mustSell(false)
    else if (isPrompted.value) await seller.load()
    isToldOfSelling ||= seller.isKnown
  })
  void load()

  return reactive({
    isNew: !id,
    sale,
    pictures,
    editorContent,
    isReady,
    isPrompted,
    /** Why there is no form yet. */
    missing: computed(() => needed?.missing ?? (id ? stored.missing : undefined)),
    load,
    send,
  })
}
export type ListingForm = ReturnType<typeof useListingForm>
