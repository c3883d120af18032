import { reactive, ref } from 'vue'
import { useAcceptance } from '@/forms/acceptance'
import { call } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { useSubmit } from '@/sending/submit'
import type { ChosenRecord, ChosenVersion } from '@/types/catalogueForms'
import type { Address } from '@/types/checkout'
import { library_info } from '@/types/endpoints'
import type { PurchaseRequest } from '@/types/purchaseRequests'
import { config } from '@/utils/config'
import { toCents } from '@/utils/money'
import { useRequestSender } from './useRequestSender'

/** Form state of a new purchase request, or of one that the operator hasn't processed yet. */
export function useRequestForm(existingRequest?: PurchaseRequest) {
  const recordObj = ref<ChosenRecord | undefined>()
  const recordVersionObj = ref<(ChosenVersion & { title?: string; pic?: string }) | undefined>(
    existingRequest?.recordLibrary,
  )
  const address = ref<Partial<Address> | undefined>(
    existingRequest && { name: existingRequest.name, phone: existingRequest.phone, address: existingRequest.address },
  )
  const inputs = reactive({
    quantity: String(existingRequest?.quantity ?? ''),
    idealPrice: String(existingRequest?.idealPrice ?? ''),
    guestBook: existingRequest?.guestBook ?? '',
  })
  const agreementHtml = () => String(config().purchase_agreement ?? '')
  const acceptance = useAcceptance('isAgreeDg', agreementHtml, '请先阅读并同意代购协议')
  const sendRequest = useRequestSender(existingRequest)
  const { replace } = usePage()

  /** Loads all data of the selected version, as the record picker passes only a few fields. */
  async function loadVersion() {
    const id = recordVersionObj.value?.id
    if (!id) return
    const response = await call('GET', library_info, { id })
    if (response.ok && response.data && recordVersionObj.value?.id === id) recordVersionObj.value = response.data
  }
  function removeVersion() {
    recordObj.value = undefined
    recordVersionObj.value = undefined
  }

  function missingFieldMessage(): string | undefined {
    const { quantity, idealPrice } = inputs
    if (!recordVersionObj.value) return '请从唱片库导入唱片'
    if (!/^[1-9]\d*$/.test(quantity.trim())) return '请输入代购数量'
    if (!address.value) return '请选择收货信息'
    if (!/^\d+(\.\d{1,2})?$/.test(idealPrice.trim()) || toCents(idealPrice) <= 0) return '请输入你的理想价格'
    return undefined
  }

  const submit = useSubmit(async () => {
    const errorMessage = missingFieldMessage()
    if (errorMessage) return void msg(errorMessage)
    if (!(await acceptance.ensureAccepted())) return
    const { name, phone, address: street = '', house = '' } = address.value!
    const versionId = recordVersionObj.value!.id
    const request = {
      id: existingRequest?.id,
      quantity: inputs.quantity.trim(),
      idealPrice: inputs.idealPrice.trim(),
      guestBook: inputs.guestBook,
      name,
      phone,
      address: street + house,
    }
    if (await sendRequest({ recordLibraryDTO: { id: versionId }, recordLibraryPurchaseDTO: request }))
      replace('library/addSuccess/addSuccess', { isApply: true })
  })

  return {
    /** Fields that the record picker and the address book read and write. */
    exposedFields: { recordObj, recordVersionObj, address },
    form: reactive({ recordVersionObj, address, inputs, acceptance, loadVersion, removeVersion, submit }),
  }
}
export type RequestFormState = ReturnType<typeof useRequestForm>['form']
