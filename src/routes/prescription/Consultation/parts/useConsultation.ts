import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { usePictures } from '@/forms/formPictures'
import { useResource } from '@/kit/resource'
import { showAlert } from '@/kit/dialogs'
import { call, callOrNotify, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { openPage, usePage } from '@/kit/pages'
import { asRetryable } from '@/kit/combineRequests'
import { useSubmit } from '@/sending/submit'
import { consultation_form, drug_user_list, hospital_info, order_drugs } from '@/types/endpoints'
import { ConsultationStep, type DiseaseChip, type DrugUser, type OnlineDoctor, type OrderDrug } from '@/types/pharmacy'
import { config } from '@/utils/config'
import { fromJson, listFromJson } from '@/utils/json'
import type { ConsultationHolder } from '../../parts/holders'
import { diseasesFor, faultOf, MAX_DISEASES, rememberDisease } from './diseases'

export const NOT_A_REVISIT = '根据相关规定，开具电子处方仅对复诊患者有效，您不是复诊患者，请就近就医。'
const MAX_PICTURES = 3
const MAX_DRUG_USERS = 1000

/** State of the consultation form, which the hospital needs before a doctor can prescribe the drugs of an order. */
export function useConsultation(orderId: string) {
  const { leave, whenActive } = usePage()
  const drugUsers = ref<DrugUser>()
  const choice = ref(false)
  const chips = ref<DiseaseChip[]>([])
  const isVisit = ref(true)
  const vouchers = usePictures(MAX_PICTURES, { successMessage: '上传成功' })
  const consultation = shallowRef<ConsultationHolder['consultation']>()

  const diagnosis = computed(() => chips.value.filter(({ active }) => active))

  /**
   * Loads the doctor on duty and the disease list, then the order's drugs. Leaves the page if no doctor is online or
   * the disease list is unavailable.
   */
  async function fetchHospital(): Promise<
    Outcome<{ doctor?: OnlineDoctor; commonDiseases: DiseaseChip[]; orderDrugs: OrderDrug[] }>
  > {
    const hospital = asRetryable(await call('POST', hospital_info))
    if (!hospital.ok) return hospital
    const { doctor, saprel } = hospital.data ?? {}
    const isDoctorOnline = Number(doctor?.code) === 0
    if (!isDoctorOnline || Number(saprel?.code) !== 0) {
      const message = isDoctorOnline ? '病症获取失败，请稍后再试' : '当前医师不在线，请稍后再试'
      void showAlert(message).then(() => leave())
      return { ok: false, reason: 'no-response' }
    }
    const order = await call('POST', order_drugs, { orderId })
    if (!order.ok) return order
    const orderDrugs = order.data?.drugs ?? []
    return {
      ok: true,
      data: { doctor: fromJson<OnlineDoctor>(doctor?.data), commonDiseases: listFromJson(saprel?.data), orderDrugs },
    }
  }
  const hospital = useResource(fetchHospital)
  /** A single invalid drug blocks the prescription of the whole order. */
  const fault = computed(() => hospital.data?.orderDrugs.flatMap((drug) => faultOf(drug) ?? [])[0])
  const drugs = computed(() => (fault.value ? [] : (hospital.data?.orderDrugs ?? [])))
  watch(
    () => hospital.data,
    (loaded) => {
      chips.value = loaded
        ? diseasesFor(Number(config().prescription_disease ?? 0), loaded.commonDiseases, loaded.orderDrugs)
        : []
      if (fault.value) msg(fault.value)
    },
  )

  const people = useResource(
    async () => asRetryable(await call('GET', drug_user_list, { page: 1, limit: MAX_DRUG_USERS })),
    [],
  )
  /** Keeps the selected patient as long as the list contains them; otherwise takes the first one. */
  watch(
    () => people.data,
    (list = []) => {
      const chosen = choice.value ? list.find(({ id }) => id === drugUsers.value?.id) : undefined
      drugUsers.value = chosen ?? list[0]
      choice.value = Boolean(chosen)
    },
  )

  /** The first of the two required requests that is in flight or has failed. */
  const unfinishedRequest = computed(() => [hospital, people].find(({ loadState }) => loadState))
  const retry = () => [hospital, people].forEach((it) => it.loadState && void it.load())

  function toggle(chip: DiseaseChip) {
    if (!chip.active && diagnosis.value.length >= MAX_DISEASES) return void msg('选择不能超过两个')
    chip.active = !chip.active
  }

  /** Adds a disease and selects it if the limit allows. Returns false if the name is empty or already listed. */
  function add(name: string): boolean {
    const isKnown = chips.value.some((it) => it.name === name)
    if (!name || isKnown) {
      msg(isKnown ? '该病症已存在，请选择' : '请输入病症')
      return false
    }
    const disease: DiseaseChip = { name, id: '', active: diagnosis.value.length < MAX_DISEASES }
    rememberDisease(disease)
    chips.value.push(disease)
    return true
  }

  const form = (
    step: typeof ConsultationStep.formClosed | typeof ConsultationStep.formSent,
    voucherImage: string[],
  ) => ({
    peopleId: drugUsers.value?.id,
    orderId,
    diagnosis: JSON.stringify(diagnosis.value),
    isVisit: isVisit.value ? (1 as const) : (0 as const),
    voucherImage,
    state: step,
  })

  const submit = useSubmit(async (sending) => {
    const person = drugUsers.value
    if (!person) return void msg('请添加用药人')
    if (!diagnosis.value.length) return void msg('没有添加病症')
    if (!drugs.value.length || !hospital.data?.doctor) return void msg('药品信息错误')
    if (!isVisit.value) return void msg(NOT_A_REVISIT)
    const pictures = await vouchers.waitForUploads(sending)
    if (!pictures) return
    if (!(await callOrNotify('POST', consultation_form, form(ConsultationStep.formSent, pictures))).ok) return
    consultation.value = {
      orderId,
      uId: person.id,
      diagnosis: diagnosis.value,
      txtdrugs: drugs.value,
      doctor: hospital.data.doctor,
    }
    whenActive(() => openPage('prescription/dialogue/index'))
  })

  /** Tells the hospital that the form was closed, even if it was never submitted. */
  function report() {
    const sent = vouchers.list.flatMap(({ url }) => url ?? [])
    void call('POST', consultation_form, form(ConsultationStep.formClosed, sent))
  }

  return {
    /** Fields that the pages above this one read or write. */
    exposed: { drugUsers, choice, consultation },
    page: reactive({
      unfinishedRequest,
      drugUsers,
      drugs,
      fault,
      chips,
      isVisit,
      vouchers,
      retry,
      loadHospital: hospital.load,
      loadDrugUsers: people.load,
      toggle,
      add,
      submit,
      report,
    }),
  }
}
export type Consultation = ReturnType<typeof useConsultation>['page']
