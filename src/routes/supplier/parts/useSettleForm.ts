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
import { emptyForm, formOf, applyChanges, partsOf } from './application'
import { codeTrees, listRequest } from './codeTrees'
import { useSettlePapers } from './useSettlePapers'

/**
 * Form state of the application to the payment partner. The form is only ready once everything that it shows or submits
 * has been loaded: otherwise a dropped response would make an existing application look like a new one.
 */
export function useSettleForm(supplierId: string) {
  const lists = useResource(combineRequests({ channels: listRequest(api_merchant_settled_authList), ...codeTrees }))
  const fetchRecord = () => call('GET', api_merchant_settled_info, { supplierId })
  const record = useResource(fetchRecord)
  const form = reactive(emptyForm())
  const papers = useSettlePapers(form)
  const isReady = ref(false)
  /** Application as last submitted, and the form values that correspond to it. */
  let stored: SettleApplication | undefined
  let storedParts = partsOf(form, papers.files())

  function fill() {
    stored = fromJson<SettleApplication>(record.data?.params)
    if (stored && lists.data) Object.assign(form, formOf(stored, lists.data))
    papers.restore(stored ?? {})
    storedParts = partsOf(form, papers.files())
    isReady.value = true
  }
  watch(
    () => lists.data !== undefined && record.hasLoaded,
    (hasAll) => hasAll && fill(),
  )
  const load = () => Promise.all([lists.data || lists.load(), record.load()])
  /** Reloads the application after it was submitted from a page that stays open. */
  async function reload() {
    if (await record.load()) fill()
  }

  const settleAuthId = computed(() => lists.data?.channels[0]?.id)

  async function send(): Promise<boolean> {
    const current = partsOf(form, papers.files())
    const sent = {
      ...stored,
      supplierId,
      platformId: settleAuthId.value,
      name: form.name.trim(),
      phone: form.phone,
      settlement: applyChanges(stored?.settlement, storedParts.settlement, current.settlement),
      attachFile: applyChanges(stored?.attachFile, storedParts.attachFile, current.attachFile),
      bizContent: applyChanges(stored?.bizContent, storedParts.bizContent, current.bizContent),
    }
    return submitApplication(
      api_merchant_settled_save,
      { ...sent, id: record.data?.id },
      {
        initialRecord: record.data,
        fetchRecord,
        isSame: ({ params }) => containsValues(fromJson(params), sent),
        reviewStateOf: ({ settleStatus }) => settleStatus,
      },
    )
  }

  const { mcc, cardAddress, cardIds, isShowCity, bankName, bankCode, clearingCode } = toRefs(form)
  return {
    form,
    papers,
    trees: computed(() => lists.data),
    review: computed(
      () =>
        record.data && toApplicationReview(record.data.settleStatus, record.data.errorMsg, '进件审核中，请耐心等待'),
    ),
    isReady,
    /** Why the form isn't ready yet. */
    failureReason: computed(
      () => lists.failureReason ?? (record.failureReason === 'none' ? undefined : record.failureReason),
    ),
    load,
    reload,
    send,
    /** Fields that the page exposes to its picker pages. */
    pickerFields: { mcc, cardAddress, cardIds, isShowCity, bankName, bankCode, clearingCode, settleAuthId },
  }
}
export type SettleFormState = ReturnType<typeof useSettleForm>
