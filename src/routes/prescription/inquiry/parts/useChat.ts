import { onBeforeUnmount, reactive, ref, shallowRef } from 'vue'
import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { onHide, onShow } from '@/kit/lifecycle'
import { NETWORK_ERROR, msg } from '@/kit/notices'
import { oneAtATime } from '@/kit/oneAtATime'
import { redirectTab, switchTab, usePage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { ChatMessage } from '@/kit/phone/shell'
import { consultation_queue, consultation_said, order_detail } from '@/types/endpoints'
import type { Order } from '@/types/order'
import { fromJson } from '@/utils/json'
import type { ChatStart } from '../../parts/holders'
import { asMessages } from '../../parts/transcript'
import { isUnderWay, outcomeOf } from './outcome'

/**
 * Control messages. `REFRESH` tells the doctor that the buyer is online, and is never shown. The doctor sends `END` to
 * finish the consultation.
 */
const REFRESH = '__refresh__'
const END = '__end__'
const ENDED = '医生端结束在线问诊！'
const CHECK_INTERVAL = 3000
const READY_DELAY = 1000
const HISTORY_LENGTH = 15

export function useChat(orderId: string, { access, doctor, transcript }: ChatStart) {
  const { isActive } = usePage()
  const client = phone.createMessagingClient(access.sdkAppID)
  const conversation = `C2C${access.comunicationid}`
  const messages = shallowRef<ChatMessage[]>(asMessages(transcript))
  const text = ref('')
  const queue = ref<number>()
  const order = shallowRef<Order>()
  /** Whether the result was shown to the user. */
  let isOutcomeShown = false
  let isOpen = true

  /** Adds messages, which may arrive twice: live and with the history. */
  function add(incoming: ChatMessage[]) {
    const existingIds = new Set(messages.value.map(({ id }) => id))
    const newMessages = incoming.filter(({ id, payload }) => !existingIds.has(id) && payload.text !== REFRESH)
    if (!newMessages.length) return
    const shown = newMessages.map((it) => (it.payload.text === END ? { ...it, payload: { text: ENDED } } : it))
    messages.value = [...messages.value, ...shown]
    void client.markRead(conversation).catch(() => {})
  }

  async function offerNextPage(content: string) {
    isOutcomeShown = true
    const wantsOrder = await showConfirm({ content, cancelText: '返回首页', confirmText: '查看订单' })
    if (!isOpen || !isActive.value) return
    if (wantsOrder) redirectTab('mine/orderDet/orderDet', { id: orderId })
    else switchTab('pages/home/index')
  }
  /** Shows the result once, when the order is decided or the doctor ends the consultation. */
  const showOutcome = () => isOpen && !isOutcomeShown && void offerNextPage(outcomeOf(order.value))

  async function checkOrder() {
    if (!isUnderWay(order.value)) return
    const answer = await call('GET', order_detail, { id: orderId })
    if (!answer.ok || !answer.data) return
    order.value = answer.data
    if (!isUnderWay(answer.data)) showOutcome()
  }
  async function checkQueue() {
    if (queue.value !== undefined && queue.value <= 1) return
    const answer = await call('GET', consultation_queue, { doctorId: doctor.id ?? '' })
    if (answer.ok) queue.value = Number(answer.data ?? 1)
  }

  async function receive(incoming: ChatMessage[]) {
    add(incoming)
    if (!incoming.some(({ payload }) => payload.text === END)) return
    await checkOrder()
    showOutcome()
  }

  async function connect() {
    await client.logout().catch(() => {})
    const userID = fromJson<{ uuid?: string }>(access.healthInfo)?.uuid ?? ''
    const login = () => client.login(userID, access.userSig)
    client.onMessages((incoming) => void receive(incoming))
    client.onReady(() => setTimeout(() => void begin(), READY_DELAY))
    const { repeatLogin } = await login()
    if (!repeatLogin) return
    await client.logout().catch(() => {})
    await login()
  }
  async function begin() {
    if (!isOpen) return
    add(await client.messages(conversation, HISTORY_LENGTH).catch(() => []))
    await client.send(doctor.uuid ?? '', [REFRESH, access.comunicationid]).catch(() => {})
  }

  /**
   * The last message without confirmed delivery, and the ids of the messages before it. The doctor may have received
   * it.
   */
  let unconfirmed: { content: string; previousIds: Set<string> } | undefined
  async function findDelivered() {
    const incoming = await client.messages(conversation, HISTORY_LENGTH)
    add(incoming)
    return incoming.find(
      ({ id, flow, payload }) =>
        flow === 'out' && payload.text === unconfirmed?.content && !unconfirmed?.previousIds.has(id),
    )
  }
  /**
   * Sends a message, unless the history shows that the previous attempt arrived. Throws if the history can't be loaded,
   * as the message might then be sent twice.
   */
  async function deliver(content: string) {
    let sent = unconfirmed && (await findDelivered())
    if (sent?.payload.text !== content) {
      unconfirmed = { content, previousIds: new Set(messages.value.map(({ id }) => id)) }
      sent = await client.send(doctor.uuid ?? '', [content, access.comunicationid]).catch(findDelivered)
    }
    if (sent) unconfirmed = undefined
    return sent
  }

  const send = oneAtATime(async () => {
    const content = text.value.trim()
    if (!content) return void msg('请输入内容')
    const sent = await deliver(content).catch(() => undefined)
    if (!sent) return void msg(NETWORK_ERROR)
    add([sent])
    // The user may have continued typing.
    if (text.value.trim() === content) text.value = ''
    void call('POST', consultation_said, { communicationId: access.comunicationid, content, orderId })
  })

  let timer: ReturnType<typeof setInterval> | undefined
  const checkProgress = () => {
    void checkOrder()
    void checkQueue()
  }
  onShow(() => {
    checkProgress()
    clearInterval(timer)
    timer = setInterval(checkProgress, CHECK_INTERVAL)
  })
  onHide(() => clearInterval(timer))
  onBeforeUnmount(() => {
    isOpen = false
    clearInterval(timer)
    void client.logout().catch(() => {})
  })
  void connect().catch(() => offerNextPage('与医生对话连接失败，不影响开方，请关注订单状态'))

  return reactive({ messages, text, queue, send })
}
