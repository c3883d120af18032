import {
  consultation_form,
  consultation_queue,
  consultation_report,
  consultation_said,
  drug_user_delete,
  drug_user_get,
  drug_user_list,
  drug_user_save,
  hospital_info,
  order_drugs,
  prescription_check,
} from '../../src/types/endpoints'
import { STATES_BEFORE_CONSULTATION } from '../../src/orders/orderPhases'
import { OrderState } from '../../src/types/order'
import { ConsultationStep, type ChatAccess, type QuestionnaireReport } from '../../src/types/pharmacy'
import { OtcFlag } from '../../src/types/shop'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import type { Row } from '../table'
import { checkState } from '../orders/orderState'
import { type Consultation, buyersAhead } from './consultations'
import { startConsultation } from './consultationSteps'
import { toPatientResponse } from './patients'
import { diseases, doctor } from './doctor'

/** Values of `checkType` in a `PrescriptionCheck`. */
const PrescriptionReview = { underWay: 0, approved: 1, rejected: 3 }

/** Result of the review of a prescription. For testing, it depends on the last digit of the prescription's number. */
function reviewPrescription(prescriptionNumber: string): number {
  if (prescriptionNumber.endsWith('1')) return PrescriptionReview.approved
  return prescriptionNumber.endsWith('3') ? PrescriptionReview.rejected : PrescriptionReview.underWay
}

const getOwnOrder = (request: ApiRequest, id: unknown) =>
  request.world.orders.getOwn(request.requireUser().id, Number(id))

const toChatAccess = ({ id, signature, userId }: Row<Consultation>): ChatAccess => ({
  comunicationid: String(id),
  sdkAppID: 'varnolo-pharmacy',
  userSig: signature,
  healthInfo: JSON.stringify({ uuid: `buyer-${userId}` }),
})

/** Opens the chat once the questionnaire has been answered. Repeated submissions return the same chat. */
function startChat(request: ApiRequest): ChatAccess | null {
  // The field `from` contains the answered questionnaire (a form).
  const { state, orderId, peopleId, allergy } = request.json<QuestionnaireReport>('from') ?? {}
  if (Number(state) !== ConsultationStep.questionsAnswered) return null
  const { consultations, patients } = request.world
  const order = getOwnOrder(request, orderId)
  const currentConsultation = consultations.latestOfOrder(order.id)
  if (order.state === OrderState.inConsultation && currentConsultation) return toChatAccess(currentConsultation)
  checkState(order, '问诊', ...STATES_BEFORE_CONSULTATION)
  patients.getOwn(order.userId, Number(peopleId))
  return toChatAccess(
    startConsultation(request.world, { orderId: order.id, userId: order.userId, allergy: allergy ?? '' }),
  )
}

export function pharmacyRoutes({ get, post }: Endpoints) {
  post(hospital_info, (request) => {
    request.requireUser()
    return {
      doctor: { code: 0, data: JSON.stringify(doctor) },
      saprel: { code: 0, data: JSON.stringify(diseases) },
    }
  })
  // Products have no dosage or indication, so all drugs get the same sample texts.
  post(order_drugs, (request) => ({
    drugs: getOwnOrder(request, request.text('orderId'))
      .lines.filter(({ goods }) => goods.isOtc === OtcFlag.prescription)
      .map(({ goods, quantity }) => ({
        drugName: goods.title.replace(/（.*）/, ''),
        number: quantity,
        unit: '盒',
        spec: '0.3g*24粒',
        imgUrl: goods.images[0],
        label: '耳鸣,神经性耳聋',
      })),
  }))

  get(drug_user_list, (request) => request.paginate(request.world.patients.of(request.requireUser().id)))
  get(drug_user_get, (request) =>
    toPatientResponse(request.world.patients.getOwn(request.requireUser().id, request.number('id'))),
  )
  post(drug_user_save, (request) => {
    const { patients } = request.world
    const userId = request.requireUser().id
    const id = request.number('id') || undefined
    if (id) patients.getOwn(userId, id)
    const [name, tel, idCard] = [request.text('name'), request.text('tel'), request.text('idCard')]
    if (!name || !tel || !idCard) throw new ApiError('用药人信息不完整')
    const [birthday, label] = [request.text('birthday'), request.text('label')]
    patients.save(
      { userId, name, tel, idCard, birthday, label, sex: request.flag('sex'), isDefault: request.flag('isDefault') },
      id,
    )
    return null
  })
  post(drug_user_delete, (request) => {
    const { patients } = request.world
    patients.remove(patients.getOwn(request.requireUser().id, request.number('id')).id)
    return null
  })

  // The form is for the hospital and isn't stored here.
  post(consultation_form, (request) => {
    getOwnOrder(request, request.text('orderId'))
    return null
  })
  post(consultation_report, startChat)
  // 1 means that it is the user's turn.
  get(consultation_queue, (request) => {
    const consultation = request.world.consultations.latestOfUser(request.requireUser().id)
    return consultation ? buyersAhead(consultation) : 1
  })
  // The messages themselves go through the messaging service.
  post(consultation_said, (request) => {
    getOwnOrder(request, request.text('orderId'))
    return null
  })
  post(prescription_check, (request) => ({
    checkType: reviewPrescription(request.text('drugNo')),
    orderId: getOwnOrder(request, request.text('orderId')).id,
  }))
}
