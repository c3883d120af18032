import { computed, reactive, ref, watch } from 'vue'
import { usePictures } from '@/forms/formPictures'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/toasts'
import { useFieldsBelow, usePage } from '@/kit/pages'
import { useSeller } from '@/selling/useSeller'
import { useSubmit } from '@/sending/submit'
import type { Flag } from '@/types/account'
import type { ListingDraft, StoredListing } from '@/types/consignment'
import { emptySale, saleFields, saleOf } from './sale'
import { useListingSender } from './useListingSender'
import { useStoredListing, type RequiredData } from './useStoredListing'

interface ListingOptions {
  id?: string
  /** One of `ListingKind`. */
  searchType: number
  /** Whether the price of new listings includes the postage by default. */
  isPostage: Flag
  /** Further data without which the form can't start. */
  requiredData?: RequiredData
  /** Fills the fields that only this kind of listing has, once all data is loaded. */
  fill?: (stored?: StoredListing) => void
  /** Returns the first validation error. */
  problem: () => string | undefined
  /** Returns the fields to send in addition to the sales terms. */
  fields: (stored?: StoredListing) => ListingDraft
  /** Whether new listings also send the fields with which edited ones update price and stock. */
  sendsUpdateFieldsForNew: boolean
}

/** Prompts users who aren't sellers yet, once and before they fill in the form. */
function useSellerPrompt(isNew: boolean) {
  const { isPromptOpen, requireSeller, seller } = useSeller()
  let isSellerKnown = !isNew
  onShow(async () => {
    if (!isSellerKnown) await requireSeller({ showsNetworkErrors: false })
    else if (isPromptOpen.value) await seller.load()
    isSellerKnown ||= seller.hasLoaded
  })
  return { isPromptOpen, requireSeller }
}

/**
 * Form state for creating or editing a listing. The form is only ready once everything that it shows or submits is
 * loaded: otherwise a dropped response would overwrite the listing with empty fields.
 */
export function useListingForm({ id, isPostage, requiredData, ...kind }: ListingOptions) {
  const { leave } = usePage()
  const list = useFieldsBelow<{ isRefresh: boolean }>()
  const sale = reactive(emptySale(isPostage))
  const pictures = usePictures(15)
  const editorContent = ref('')
  const isReady = ref(false)
  const initialData = useStoredListing(id, requiredData)
  const { isPromptOpen, requireSeller } = useSellerPrompt(!id)
  const submitListing = useListingSender(kind.searchType, id)

  /** Stock as last loaded. */
  let loadedStock = ''
  function fill({ listing }: typeof initialData) {
    if (listing) {
      Object.assign(sale, saleOf(listing))
      loadedStock = sale.stock
      pictures.restore(listing.files ?? [])
      editorContent.value = listing.editorContent ?? ''
    }
    kind.fill?.(listing)
    isReady.value = true
  }
  watch(
    () => initialData.isComplete,
    (is) => is && fill(initialData),
    { once: true },
  )

  /** Items may have been sold while the seller was editing: reloads the stock, unless the seller has changed it. */
  async function currentListing(): Promise<StoredListing | undefined> {
    if (sale.stock !== loadedStock) return initialData.listing
    const current = await initialData.fetchCurrentListing()
    if (current) loadedStock = sale.stock = saleOf(current).stock
    return current
  }

  const send = useSubmit(async (sending) => {
    const problem = kind.problem()
    if (problem) return void msg(problem)
    if (!id && !(await requireSeller())) return
    const files = await pictures.waitForUploads(sending)
    if (!files) return
    const currentData = await currentListing()
    if (id && !currentData) return
    const draft: ListingDraft = {
      ...currentData,
      ...saleFields(sale, Boolean(id) || kind.sendsUpdateFieldsForNew, currentData),
      pic: files[0],
      files,
      editorContent: editorContent.value || undefined,
      ...kind.fields(currentData),
    }
    if (!(await submitListing(draft))) return
    msg(id ? '修改成功' : '商品发布成功')
    // Edited listings go through the review again too.
    if (list?.isRefresh === false) list.isRefresh = true
    leave()
  })

  void initialData.load()

  return reactive({
    isNew: !id,
    sale,
    pictures,
    editorContent,
    isReady,
    isPromptOpen,
    /** Why the form isn't ready yet. */
    failureReason: computed(() => initialData.failureReason),
    load: initialData.load,
    send,
  })
}
export type ListingForm = ReturnType<typeof useListingForm>
