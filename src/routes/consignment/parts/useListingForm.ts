import { computed, reactive, ref, watch } from 'vue'
import { usePictures } from '@/forms/formPictures'
import { onShow } from '@/kit/lifecycle'
import { msg } from '@/kit/toasts'
import { useFieldsBelow, usePage } from '@/kit/pages'
import { useSeller } from '@/selling/useSeller'
import { useSubmit } from '@/sending/submit'
import type { Flag } from '@/types/account'
import type { ListingDraft, StoredListing } from '@/types/consignment'
import { emptySale, MAX_PICTURES, saleFields, saleOf } from './sale'
import { useListingSender } from './useListingSender'
import { useStoredListing, type RequiredData } from './useStoredListing'

interface ListingOptions {
  id?: string
  /** One of `ListingKind`. */
  searchType: number
  /** Initial value for new listings. 1: the price includes the postage. */
  isPostage: Flag
  /** Other data that the form needs, such as dictionaries. */
  requiredData?: RequiredData
  /** Fills the fields that only this kind of listing has, once all data is loaded. */
  fillSpecificFields?: (stored?: StoredListing) => void
  /** Returns the first validation error. */
  findProblem: () => string | undefined
  /** Returns the fields to send that only this kind of listing has. */
  getSpecificFields: (stored?: StoredListing) => ListingDraft
  /** Whether new listings also contain `stockUpdate` and `salePriceUpdate`, which edited listings always contain. */
  sendsUpdateFieldsForNew: boolean
}

/** Prompts users who aren't sellers yet to register before they fill in the form for a new listing. */
function useSellerPrompt(isNew: boolean) {
  const { isPromptOpen, requireSeller, seller } = useSeller()
  let hasCheckedSeller = !isNew
  onShow(async () => {
    if (!hasCheckedSeller) await requireSeller({ showsNetworkErrors: false })
    // The user may have registered since the prompt opened. The prompt closes then.
    else if (isPromptOpen.value) await seller.load()
    hasCheckedSeller ||= seller.hasLoaded
  })
  return { isPromptOpen, requireSeller }
}

/**
 * Form state for creating or editing a listing. The form is only ready once everything that it shows or submits is
 * loaded: otherwise a dropped response would overwrite the listing with empty fields.
 */
export function useListingForm({ id, isPostage, requiredData, ...options }: ListingOptions) {
  const { leave } = usePage()
  /** Only the pages with the user's listings have `isRefresh`. */
  const pageBelow = useFieldsBelow<{ isRefresh: boolean }>()
  const sale = reactive(emptySale(isPostage))
  const pictures = usePictures(MAX_PICTURES)
  const editorContent = ref('')
  const isReady = ref(false)
  const initialData = useStoredListing(id, requiredData)
  const { isPromptOpen, requireSeller } = useSellerPrompt(!id)
  const submitListing = useListingSender(options.searchType, id)

  let loadedStock = ''
  function fillForm({ listing }: typeof initialData) {
    if (listing) {
      Object.assign(sale, saleOf(listing))
      loadedStock = sale.stock
      pictures.restore(listing.files ?? [])
      editorContent.value = listing.editorContent ?? ''
    }
    options.fillSpecificFields?.(listing)
    isReady.value = true
  }
  watch(
    () => initialData.isComplete,
    (isComplete) => isComplete && fillForm(initialData),
    { once: true },
  )

  /**
   * Returns the stored listing; undefined for a new one, or if reloading fails. If the seller hasn't changed the stock
   * field, first reloads the listing and updates the field, as copies may have been sold in the meantime.
   */
  async function fetchListingWithStock(): Promise<StoredListing | undefined> {
    if (sale.stock !== loadedStock) return initialData.listing
    const currentListing = await initialData.fetchCurrentListing()
    if (currentListing) loadedStock = sale.stock = saleOf(currentListing).stock
    return currentListing
  }

  const send = useSubmit(async (context) => {
    const problem = options.findProblem()
    if (problem) return void msg(problem)
    if (!id && !(await requireSeller())) return
    const files = await pictures.waitForUploads(context)
    if (!files) return
    const storedListing = await fetchListingWithStock()
    if (id && !storedListing) return
    const includeUpdateFields = Boolean(id) || options.sendsUpdateFieldsForNew
    const draft: ListingDraft = {
      ...storedListing,
      ...saleFields(sale, includeUpdateFields, storedListing),
      pic: files[0],
      files,
      editorContent: editorContent.value || undefined,
      ...options.getSpecificFields(storedListing),
    }
    if (!(await submitListing(draft))) return
    msg(id ? '修改成功' : '商品发布成功')
    // New and edited listings are reviewed, so the list page then opens the tab of listings in review.
    if (pageBelow?.isRefresh === false) pageBelow.isRefresh = true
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
