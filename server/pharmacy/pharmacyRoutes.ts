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
import { TO_PRESCRIBE } from '../../src/orders/orderPhases'
import { OrderState } from '../../src/types/order'
import { ConsultationStep, type ChatAccess, type QuestionnaireReport } from '../../src/types/pharmacy'
import { OtcFlag } from '../../src/types/shop'
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import type { Row } from '../table'
import { checkState } from '../orders/orderState'
import { type Consultation, queueOf } from './consultations'
import { begin } from './consultationSteps'
import { shown } from './drugUsers'
import { diseases, doctor } from './doctor'

const PASSED = 1
const REFUSED = 3

const ownOrder = (asked: Asked, id: unknown) => asked.world.orders.own(asked.signedIn().id, Number(id))

const accessTo = ({ id, signature, userId }: Row<Consultation>): ChatAccess => ({
  comunicationid: String(id),
  sdkAppID: 'varnolo-pharmacy',
  userSig: signature,
  healthInfo: JSON.stringify({ uuid: `buyer-${userId}` }),
})

/** Opens the chat once the questionnaire has been answered. Repeated submissions return the same chat. */
function report(asked: Asked): ChatAccess | null {
  const { state, orderId, peopleId, allergy } = asked.json<QuestionnaireReport>('from') ?? {}
  if (Number(state) !== ConsultationStep.questionsAnswered) return null
  const { consultations, drugUsers } = asked.world
  const order = ownOrder(asked, orderId)
  const open = consultations.latestOf(order.id)
  if (order.state === OrderState.inConsultation && open) return accessTo(open)
  checkState(order, '问诊', ...TO_PRESCRIBE)
  drugUsers.own(order.userId, Number(peopleId))
  return accessTo(begin(asked.world, { orderId: order.id, userId: order.userId, allergy: allergy ?? '' }))
}

export function pharmacyRoutes({ get, post }: Endpoints) {
  post(hospital_info, (asked) => {
    asked.signedIn()
    return {
      doctor: { code: 0, data: JSON.stringify(doctor) },
      saprel: { code: 0, data: JSON.stringify(diseases) },
    }
  })
  post(order_drugs, (asked) => ({
    drugs: ownOrder(asked, asked.text('orderId'))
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

  get(drug_user_list, (asked) => asked.page(asked.world.drugUsers.of(asked.signedIn().id)))
  get(drug_user_get, (asked) => shown(asked.world.drugUsers.own(asked.signedIn().id, asked.number('id'))))
  post(drug_user_save, (asked) => {
    const { drugUsers } = asked.world
    const userId = asked.signedIn().id
    const id = asked.number('id') || undefined
    if (id) drugUsers.own(userId, id)
    const [name, tel, idCard] = [asked.text('name'), asked.text('tel'), asked.text('idCard')]
    if (!name || !tel || !idCard) throw new Refusal('用药人信息不完整')
    const [birthday, label] = [asked.text('birthday'), asked.text('label')]
    drugUsers.keep(
      { userId, name, tel, idCard, birthday, label, sex: asked.flag('sex'), isDefault: asked.flag('isDefault') },
      id,
    )
    return null
  })
  post(drug_user_delete, (asked) => {
    const { drugUsers } = asked.world
    drugUsers.remove(drugUsers.own(asked.signedIn().id, asked.number('id')).id)
    return null
  })

  // The form is for the hospital; it has no effect here.
  post(consultation_form, (asked) => {
    ownOrder(asked, asked.text('orderId'))
    return null
  })
  post(consultation_report, report)
  get(consultation_queue, (asked) => {
    const waiting = asked.world.consultations.latestBy(asked.signedIn().id)
    return waiting ? queueOf(waiting) : 1
  })
  post(consultation_said, (asked) => {
    ownOrder(asked, asked.text('orderId'))
    return null
  })
  post(prescription_check, (asked) => {
    const number = asked.text('drugNo')
    const checkType = number.endsWith('1') ? PASSED : number.endsWith('3') ? REFUSED : 0
    return { checkType, orderId: ownOrder(asked, asked.text('orderId')).id }
  })
}
