import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { usePictures } from '@/forms/formPictures'
import { useResource } from '@/kit/resource'
import { showAlert } from '@/kit/dialogs'
import { call, callOrNotify, type Outcome } from '@/kit/http'
import { msg } from '@/kit/toasts'
import { openPage, usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { asRetryable } from '@/kit/combineRequests'
import { useSubmit } from '@/sending/submit'
import { consultation_form, drug_user_list, hospital_info, order_drugs } from '@/types/endpoints'
import { ConsultationStep, type DiseaseChip, type DrugUser, type OnlineDoctor, type OrderDrug } from '@/types/pharmacy'
import { config } from '@/utils/config'
import { fromJson, listFromJson } from '@/utils/json'
import type { SubmittedConsultation } from '../../parts/passedData'
import { diseasesFor, drugProblemOf, MAX_DISEASES, rememberDisease } from './diseases'

export const NOT_A_REVISIT_MESSAGE = '根据相关规定，开具电子处方仅对复诊患者有效，您不是复诊患者，请就近就医。'
const MAX_PICTURES = 3
const MAX_DRUG_USERS = 1000

/** State of the consultation form, which the hospital needs before a doctor can prescribe the drugs of an order. */
export function useConsultation(orderId: string) {
  const { leave, whenActive } = usePage()
  /** The selected patient. */
  const drugUsers = ref<DrugUser>()
  /** Whether the user has selected the patient. Otherwise it is the first one in the list. */
  const choice = ref(false)
  const diseaseChips = ref<DiseaseChip[]>([])
  const isRevisit = ref(true)
  /** Photos that prove an earlier visit to a doctor. */
  const vouchers = usePictures(MAX_PICTURES, { successMessage: '上传成功' })
  /** Set when the form has been submitted. */
  const consultation = shallowRef<SubmittedConsultation>()

  const diagnosis = computed(() => diseaseChips.value.filter(({ active }) => active))

  /**
   * Loads the doctor on duty and the disease list, then the order's drugs. Leaves the page if no doctor is online or
   * the disease list is unavailable.
   */
  async function fetchConsultationData(): Promise<
    Outcome<{ doctor?: OnlineDoctor; commonDiseases: DiseaseChip[]; orderDrugs: OrderDrug[] }>
  > {
    const hospitalResponse = asRetryable(await call('POST', hospital_info))
    if (!hospitalResponse.ok) return hospitalResponse
    const { doctor, saprel: diseaseList } = hospitalResponse.data ?? {}
    const isDoctorOnline = Number(doctor?.code) === 0
    if (!isDoctorOnline || Number(diseaseList?.code) !== 0) {
      const message = isDoctorOnline ? '病症获取失败，请稍后再试' : '当前医师不在线，请稍后再试'
      void showAlert(message).then(() => leave())
      // Behind the alert, the page offers a retry, as after a network failure.
      return { ok: false, reason: 'no-response' }
    }
    const drugsResponse = await call('POST', order_drugs, { orderId })
    if (!drugsResponse.ok) return drugsResponse
    const orderDrugs = drugsResponse.data?.drugs ?? []
    return {
      ok: true,
      data: {
        doctor: fromJson<OnlineDoctor>(doctor?.data),
        commonDiseases: listFromJson(diseaseList?.data),
        orderDrugs,
      },
    }
  }
  const consultationData = useResource(fetchConsultationData)
  /** Reason why the drugs can't be prescribed: the problem with the first invalid one. */
  const drugProblem = computed(() => consultationData.data?.orderDrugs.flatMap((drug) => drugProblemOf(drug) ?? [])[0])
  const drugs = computed(() => (drugProblem.value ? [] : (consultationData.data?.orderDrugs ?? [])))
  watch(
    () => consultationData.data,
    (data) => {
      diseaseChips.value = data
        ? diseasesFor(Number(config().prescription_disease ?? 0), data.commonDiseases, data.orderDrugs)
        : []
      if (drugProblem.value) msg(drugProblem.value)
    },
  )

  const patients = useResource(
    async () => asRetryable(await call('GET', drug_user_list, { page: 1, limit: MAX_DRUG_USERS })),
    [],
  )
  /** Keeps the patient that the user has selected while the list contains them; otherwise takes the first one. */
  watch(
    () => patients.data,
    (list = []) => {
      const selectedPatient = choice.value ? list.find(({ id }) => id === drugUsers.value?.id) : undefined
      drugUsers.value = selectedPatient ?? list[0]
      choice.value = Boolean(selectedPatient)
    },
  )

  /** The first of the two required requests that is in flight or has failed. */
  const unfinishedRequest = computed(() => [consultationData, patients].find(({ loadState }) => loadState))
  const retry = () => [consultationData, patients].forEach((it) => it.loadState && void it.load())

  function toggleDisease(chip: DiseaseChip) {
    if (!chip.active && diagnosis.value.length >= MAX_DISEASES) return void msg('选择不能超过两个')
    chip.active = !chip.active
  }

  /** Adds a disease and selects it if the limit allows. Returns false if the name is empty or already listed. */
  function addDisease(name: string): boolean {
    const isListed = diseaseChips.value.some((it) => it.name === name)
    if (!name || isListed) {
      msg(isListed ? '该病症已存在，请选择' : '请输入病症')
      return false
    }
    const disease: DiseaseChip = { name, id: '', active: diagnosis.value.length < MAX_DISEASES }
    rememberDisease(disease)
    diseaseChips.value.push(disease)
    return true
  }

  const createPayload = (
    step: typeof ConsultationStep.formClosed | typeof ConsultationStep.formSent,
    voucherImage: string[],
  ) => ({
    peopleId: drugUsers.value?.id,
    orderId,
    diagnosis: JSON.stringify(diagnosis.value),
    isVisit: isRevisit.value ? (1 as const) : (0 as const),
    voucherImage,
    state: step,
  })

  const submit = useSubmit(async (submitContext) => {
    const patient = drugUsers.value
    if (!patient) return void msg('请添加用药人')
    if (!diagnosis.value.length) return void msg('没有添加病症')
    if (!drugs.value.length || !consultationData.data?.doctor) return void msg('药品信息错误')
    if (!isRevisit.value) return void msg(NOT_A_REVISIT_MESSAGE)
    const pictures = await vouchers.waitForUploads(submitContext)
    if (!pictures) return
    if (!(await callOrNotify('POST', consultation_form, createPayload(ConsultationStep.formSent, pictures))).ok) return
    consultation.value = {
      orderId,
      uId: patient.id,
      diagnosis: diagnosis.value,
      txtdrugs: drugs.value,
      doctor: consultationData.data.doctor,
    }
    whenActive(() => openPage('prescription/dialogue/index'))
  })

  /**
   * Reports to the server that the user has closed the form, even if they have submitted it before. Does nothing for
   * signed-out users, for whom the refused request would open the sign-in page.
   */
  function reportClosing() {
    if (!signedInUserId()) return
    const uploadedUrls = vouchers.list.flatMap(({ url }) => url ?? [])
    void call('POST', consultation_form, createPayload(ConsultationStep.formClosed, uploadedUrls))
  }

  return {
    /** Fields that the pages above this one read or write. */
    exposed: { drugUsers, choice, consultation },
    form: reactive({
      unfinishedRequest,
      drugUsers,
      drugs,
      drugProblem,
      diseaseChips,
      isRevisit,
      vouchers,
      retry,
      loadConsultationData: consultationData.load,
      loadDrugUsers: patients.load,
      toggleDisease,
      addDisease,
      submit,
      reportClosing,
    }),
  }
}
export type ConsultationFormState = ReturnType<typeof useConsultation>['form']
