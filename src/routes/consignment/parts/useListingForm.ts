import { computed, reactive, ref, watch } from 'vue'
import { usePictures } from '@/forms/formPictures'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/notices'
import { pageBelow, usePage } from '@/kit/pages'
import { useSeller } from '@/selling/useSeller'
import { useSubmit } from '@/sending/submit'
import type { Flag } from '@/types/account'
import type { ListingDraft, StoredListing } from '@/types/consignment'
import { emptySale, saleFields, saleOf } from './sale'
import { useListingSender } from './useListingSender'
import { useStoredListing, type Needed } from './useStoredListing'

interface Kind {
  id?: string
  /** See ListingKind. */
  searchType: number
  /** Whether a new listing starts with the postage included. */
  isPostage: Flag
  /** What else the form can't do without. */
  needed?: Needed
  /** Fills in what only this kind has, once everything has come. */
  fill?: (stored?: StoredListing) => void
  /** The first thing that is missing. */
  problem: () => string | undefined
  /** What is sent beside the terms of the sale; `isChanged` as in `saleFields`. */
  fields: (stored?: StoredListing) => ListingDraft
  /** Whether a new listing names the changed price and stock as well. */
  tellsChanges: boolean
}

/** Who isn't a seller yet hears of it before they fill in everything, and once. */
function useSellerQuestion(isNew: boolean) {
  const { isPrompted, mustSell, seller } = useSeller()
  let isTold = !isNew
  onShow(async () => {
    if (!isTold) await mustSell(false)
    else if (isPrompted.value) await seller.load()
    isTold ||= seller.isKnown
  })
  return { isPrompted, mustSell }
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
  const start = useStoredListing(id, needed)
  const { isPrompted, mustSell } = useSellerQuestion(!id)
  const deliver = useListingSender(kind.searchType, id)

  /** The stock as it was read. */
  let readStock = ''
  function fill({ listing }: typeof start) {
    if (listing) {
      Object.assign(sale, saleOf(listing))
      readStock = sale.stock
      pictures.restore(listing.files ?? [])
      editorContent.value = listing.editorContent ?? ''
    }
    kind.fill?.(listing)
    isReady.value = true
  }
  watch(
    () => start.isComplete,
    (is) => is && fill(start),
    { once: true },
  )

  /** Copies may have been sold while their seller was writing: a stock that nobody has touched is read anew. */
  async function currentListing(): Promise<StoredListing | undefined> {
    if (sale.stock !== readStock) return start.listing
    const now = await start.current()
    if (now) readStock = sale.stock = saleOf(now).stock
    return now
  }

  const send = useSubmit(async (sending) => {
    const problem = kind.problem()
    if (problem) return void msg(problem)
    if (!id && !(await mustSell())) return
    const files = await pictures.ready(sending)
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

  void start.load()

  return reactive({
    isNew: !id,
    sale,
    pictures,
    editorContent,
    isReady,
    isPrompted,
    /** Why there is no form yet. */
    missing: computed(() => start.missing),
    load: start.load,
    send,
  })
}
export type ListingForm = ReturnType<typeof useListingForm>
