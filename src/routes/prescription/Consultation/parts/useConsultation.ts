import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { usePictures } from '@/forms/formPictures'
import { useAnswer } from '@/kit/answer'
import { inform } from '@/kit/dialogs'
import { call, callAloud, type Outcome } from '@/kit/http'
import { msg } from '@/kit/notices'
import { openPage, usePage } from '@/kit/pages'
import { besides } from '@/kit/together'
import { useSubmit } from '@/sending/submit'
import { consultation_form, drug_user_list, hospital_info, order_drugs } from '@/types/endpoints'
import { ConsultationStep, type DiseaseChip, type DrugUser, type OnlineDoctor, type OrderDrug } from '@/types/pharmacy'
import { config } from '@/utils/config'
import { fromJson, listFromJson } from '@/utils/json'
import type { ConsultationHolder } from '../../parts/holders'
import { diseasesFor, faultOf, MOST, remember } from './diseases'

export const NOT_A_REVISIT = '根据相关规定，开具电子处方仅对复诊患者有效，您不是复诊患者，请就近就医。'
const MOST_PICTURES = 3
const MOST_DRUG_USERS = 1000

/** What a buyer tells the hospital before the doctor can prescribe the drugs of an order. */
export function useConsultation(orderId: string) {
  const { leave, whenFront } = usePage()
  const drugUsers = ref<DrugUser>()
  const choice = ref(false)
  const chips = ref<DiseaseChip[]>([])
  const isVisit = ref(true)
  const vouchers = usePictures(MOST_PICTURES, { done: '上传成功' })
  const consultation = shallowRef<ConsultationHolder['consultation']>()

  const diagnosis = computed(() => chips.value.filter(({ active }) => active))

  /** The order's drugs are asked for once a doctor is there to prescribe them. */
  async function askHospital(): Promise<Outcome<{ doctor?: OnlineDoctor; known: DiseaseChip[]; found: OrderDrug[] }>> {
    const hospital = besides(await call('POST', hospital_info))
    if (!hospital.ok) return hospital
    const { doctor, saprel } = hospital.data ?? {}
    const isThere = Number(doctor?.code) === 0
    if (!isThere || Number(saprel?.code) !== 0) {
      const why = isThere ? '病症获取失败，请稍后再试' : '当前医师不在线，请稍后再试'
      void inform(why).then(() => leave())
      return { ok: false, why: 'no-answer' }
    }
    const order = await call('POST', order_drugs, { orderId })
    if (!order.ok) return order
    const found = order.data?.drugs ?? []
    return {
      ok: true,
      data: { doctor: fromJson<OnlineDoctor>(doctor?.data), known: listFromJson(saprel?.data), found },
    }
  }
  const hospital = useAnswer(askHospital)
  /** One bad drug keeps the whole order from being prescribed. */
  const fault = computed(() => hospital.data?.found.flatMap((drug) => faultOf(drug) ?? [])[0])
  const drugs = computed(() => (fault.value ? [] : (hospital.data?.found ?? [])))
  watch(
    () => hospital.data,
    (is) => {
      chips.value = is ? diseasesFor(Number(config().prescription_disease ?? 0), is.known, is.found) : []
      if (fault.value) msg(fault.value)
    },
  )

  const people = useAnswer(
    async () => besides(await call('GET', drug_user_list, { page: 1, limit: MOST_DRUG_USERS })),
    [],
  )
  /** Whoever was chosen stays, unless they have been changed or taken out meanwhile. */
  watch(
    () => people.data,
    (found = []) => {
      const chosen = choice.value ? found.find(({ id }) => id === drugUsers.value?.id) : undefined
      drugUsers.value = chosen ?? found[0]
      choice.value = Boolean(chosen)
    },
  )

  /** What the form can't begin without. */
  const lacking = computed(() => [hospital, people].find(({ waiting }) => waiting))
  const retry = () => [hospital, people].forEach((it) => it.waiting && void it.load())

  function toggle(chip: DiseaseChip) {
    if (!chip.active && diagnosis.value.length >= MOST) return void msg('选择不能超过两个')
    chip.active = !chip.active
  }

  /** Whether the disease was taken; a new one comes chosen while there is room. */
  function add(name: string): boolean {
    const isKnown = chips.value.some((it) => it.name === name)
    if (!name || isKnown) {
      msg(isKnown ? '该病症已存在，请选择' : '请输入病症')
      return false
    }
    const disease: DiseaseChip = { name, id: '', active: diagnosis.value.length < MOST }
    remember(disease)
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
    const pictures = await vouchers.ready(sending)
    if (!pictures) return
    if (!(await callAloud('POST', consultation_form, form(ConsultationStep.formSent, pictures))).ok) return
    consultation.value = {
      orderId,
      uId: person.id,
      diagnosis: diagnosis.value,
      txtdrugs: drugs.value,
      doctor: hospital.data.doctor,
    }
    whenFront(() => openPage('prescription/dialogue/index'))
  })

  /** The hospital hears also of who goes without sending the form. */
  function report() {
    const sent = vouchers.list.flatMap(({ address }) => address ?? [])
    void call('POST', consultation_form, form(ConsultationStep.formClosed, sent))
  }

  return {
    /** What the pages above read or write. */
    holder: { drugUsers, choice, consultation },
    page: reactive({
      lacking,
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
