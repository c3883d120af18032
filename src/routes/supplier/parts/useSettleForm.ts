import { computed, reactive, ref, toRefs, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { combineRequests } from '@/kit/combineRequests'
import { toApplicationReview } from '@/selling/applicationReviews'
import { submitApplication } from '@/selling/submitApplication'
import { containsValues } from '@/sending/sendForm'
import { api_merchant_settled_authList, api_merchant_settled_info, api_merchant_settled_save } from '@/types/endpoints'
import type { SettleApplication } from '@/types/onboarding'
import { fromJson } from '@/utils/json'
import { createInitialValues, toFormValues, applyChanges, toApplicationParts } from './application'
import { codeTreeRequests, createListRequest } from './codeTrees'
import { useApplicationPhotos } from './useApplicationPhotos'

/**
 * Form state of a seller's application to the payment partner. The form is only ready once everything that it shows or
 * submits has been loaded: otherwise a dropped response would make an existing application look like a new one.
 */
export function useSettleForm(supplierId: string) {
  const lists = useResource(
    combineRequests({ channels: createListRequest(api_merchant_settled_authList), ...codeTreeRequests }),
  )
  const fetchSettleInfo = () => call('GET', api_merchant_settled_info, { supplierId })
  const settleInfo = useResource(fetchSettleInfo)
  const form = reactive(createInitialValues())
  const photos = useApplicationPhotos(form)
  const isReady = ref(false)
  /** The last submitted application. */
  let storedApplication: SettleApplication | undefined
  /** Parts of the application before the user edits the form, to recognise what the user has changed. */
  let initialParts = toApplicationParts(form, photos.photoUrls())

  function fillForm() {
    storedApplication = fromJson<SettleApplication>(settleInfo.data?.params)
    if (storedApplication && lists.data) Object.assign(form, toFormValues(storedApplication, lists.data))
    photos.restore(storedApplication ?? {})
    initialParts = toApplicationParts(form, photos.photoUrls())
    isReady.value = true
  }
  watch(
    () => lists.data !== undefined && settleInfo.hasLoaded,
    (isEverythingLoaded) => isEverythingLoaded && fillForm(),
  )
  const load = () => Promise.all([lists.data || lists.load(), settleInfo.load()])
  /** Reloads the application after it was submitted from a page that stays open. */
  async function reload() {
    if (await settleInfo.load()) fillForm()
  }

  /** Id of the payment channel. */
  const settleAuthId = computed(() => lists.data?.channels[0]?.id)

  /** Resolves to true once the server has the application. */
  async function send(): Promise<boolean> {
    const currentParts = toApplicationParts(form, photos.photoUrls())
    const application = {
      ...storedApplication,
      supplierId,
      platformId: settleAuthId.value,
      name: form.name.trim(),
      phone: form.phone,
      settlement: applyChanges(storedApplication?.settlement, initialParts.settlement, currentParts.settlement),
      attachFile: applyChanges(storedApplication?.attachFile, initialParts.attachFile, currentParts.attachFile),
      bizContent: applyChanges(storedApplication?.bizContent, initialParts.bizContent, currentParts.bizContent),
    }
    return submitApplication(
      api_merchant_settled_save,
      { ...application, id: settleInfo.data?.id },
      {
        initialApplication: settleInfo.data,
        fetchStoredApplication: fetchSettleInfo,
        isSame: ({ params }) => containsValues(fromJson(params), application),
        reviewStateOf: ({ settleStatus }) => settleStatus,
      },
    )
  }

  const { mcc, cardAddress, cardIds, isShowCity, bankName, bankCode, clearingCode } = toRefs(form)
  return {
    form,
    photos,
    trees: computed(() => lists.data),
    review: computed(
      () =>
        settleInfo.data &&
        toApplicationReview(settleInfo.data.settleStatus, settleInfo.data.errorMsg, '进件审核中，请耐心等待'),
    ),
    isReady,
    /** Why the form isn't ready. `none` isn't a failure: the seller hasn't applied yet. */
    failureReason: computed(
      () => lists.failureReason ?? (settleInfo.failureReason === 'none' ? undefined : settleInfo.failureReason),
    ),
    load,
    reload,
    send,
    /** Fields that the form's page must expose, so that the picker pages can read and set them. */
    pickerFields: { mcc, cardAddress, cardIds, isShowCity, bankName, bankCode, clearingCode, settleAuthId },
  }
}
export type SettleFormState = ReturnType<typeof useSettleForm>
