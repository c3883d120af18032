/** Questions before the consultation, and the messages that introduce the patient to the doctor. */
import { type DrugUser, MessageKind, type OnlineDoctor, type TranscriptLine } from '@/types/pharmacy'
import type { SubmittedConsultation } from '../../parts/passedData'

const transcriptLine = (isMember: '0' | '1', msg: string): TranscriptLine => ({
  isMember,
  msg,
  type: MessageKind.text,
  flow: isMember === '1' ? 'out' : 'in',
  nextShow: true,
})
export const buyerLine = (msg: string) => transcriptLine('1', msg)
export const doctorLine = (msg: string) => transcriptLine('0', msg)

interface Question {
  prompt: string
  yesLabel: string
  noLabel: string
  /** Shown after a "no", if the consultation can't continue then. */
  refusal?: string
  /** Message for a "no", if it differs from the button label. */
  noMessage?: string
  /** Text field that follows a "yes". */
  details?: DetailsField
}
export interface DetailsField {
  title: string
  hint: string
  /** The text is also reported to the hospital as an allergy. */
  isAllergy?: true
}

/**
 * Returns the questions in order. With a `refusal`, only "yes" continues. Otherwise "no" continues directly, and "yes"
 * first asks for details.
 */
export function questionsAbout({ diagnosis, txtdrugs }: SubmittedConsultation): Question[] {
  const joinNames = (list: { name?: string; drugName?: string }[]) => list.map((it) => it.name ?? it.drugName).join(',')
  return [
    {
      prompt: `您描述的患有${joinNames(diagnosis)}是否在线下医院确诊过？`,
      yesLabel: '是，我确定',
      noLabel: '否',
      refusal: '根据互联网医院相关规定，在线问诊仅适合复诊患者，如您是初诊请到就近医院就医。',
    },
    {
      prompt: `您确定使用过${joinNames(txtdrugs)}，使用后并无不适症状？`,
      yesLabel: '是，我确定',
      noLabel: '否',
      refusal: '根据互联网医院相关规定，若您需要的药品未服用过，医生不能为您进行在线问诊开具处方。',
    },
    {
      prompt: '您是否有药物过敏？',
      yesLabel: '是',
      noLabel: '否',
      noMessage: '无',
      details: { title: '输入过敏药品', hint: '请输入过敏源', isAllergy: true },
    },
    {
      prompt: '请问有无肝、肾功能异常？',
      yesLabel: '有',
      noLabel: '没有',
      details: { title: '身体异常项', hint: '请输入身体异常项' },
    },
  ]
}

/** Returns the automatic messages before the first question: patient, diseases and drugs. */
export function openingLines(
  { diagnosis, txtdrugs }: SubmittedConsultation,
  doctor: OnlineDoctor,
  patient: DrugUser,
): TranscriptLine[] {
  const sex = Number(patient.sex) === 1 ? '男' : '女'
  const patientText = [patient.name, sex, patient.age && `${patient.age}岁`].filter(Boolean).join('，')
  const diseases = diagnosis.map(({ name }) => name).join(',')
  const drugs = txtdrugs
    .map(({ drugName = '', number = '', unit = '', spec = '' }) => `${drugName}${number}${unit}${spec}`)
    .join(',')
  return [
    `${doctor.name ?? ''}医生，您好。我是：${patientText}， 我的病情是：${diseases} ，病情已确定，本次问诊为复诊`,
    '目前发病情况：未知；既往病史：未知；用药史：未知；药物过敏情况：无；用药禁忌情况：未知。',
    `我需要以下：${txtdrugs.length}种药品：(${drugs})`,
  ].map((text) => ({ ...buyerLine(text), nextShow: undefined }))
}
