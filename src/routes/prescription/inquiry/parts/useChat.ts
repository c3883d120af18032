import { onBeforeUnmount, reactive, ref, shallowRef } from 'vue'
import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { onHide, onShow } from '@/kit/lifecycle'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { oneAtATime } from '@/kit/oneAtATime'
import { redirectTab, switchTab, usePage } from '@/kit/pages'
import { phone } from '@/kit/phone/services'
import type { ChatMessage } from '@/kit/phone/shell'
import { consultation_queue, consultation_said, order_detail } from '@/types/endpoints'
import type { Order } from '@/types/order'
import { fromJson } from '@/utils/json'
import type { ChatStart } from '../../parts/passedData'
import { toChatMessages } from '../../parts/transcript'
import { isConsultationUnderWay, consultationResultText } from './outcome'

/** Message that tells the doctor that the buyer is online. The chat doesn't show it. */
const ONLINE_SIGNAL = '__refresh__'
/** Message with which the doctor ends the consultation. The chat shows `END_NOTICE` instead. */
const END_SIGNAL = '__end__'
const END_NOTICE = '医生端结束在线问诊！'
const CHECK_INTERVAL_MS = 3000
const READY_DELAY_MS = 1000
const HISTORY_MESSAGE_COUNT = 15

/** Connects the user to the doctor, and shows the result once the doctor has decided about the order. */
export function useChat(orderId: string, { access, doctor, transcript }: ChatStart) {
  const { isActive } = usePage()
  const client = phone.createMessagingClient(access.sdkAppID)
  // The messaging service requires the prefix "C2C".
  const conversationId = `C2C${access.comunicationid}`
  const messages = shallowRef<ChatMessage[]>(toChatMessages(transcript))
  const text = ref('')
  const queueLength = ref<number>()
  const order = shallowRef<Order>()
  /** Whether the user has seen the final dialog, with the result or with a connection failure. */
  let isOutcomeShown = false
  let isMounted = true

  /** Adds messages to the chat, except those that it has already: a message may arrive live and with the history. */
  function addMessages(incoming: ChatMessage[]) {
    const existingIds = new Set(messages.value.map(({ id }) => id))
    const newMessages = incoming.filter(({ id, payload }) => !existingIds.has(id) && payload.text !== ONLINE_SIGNAL)
    if (!newMessages.length) return
    const displayedMessages = newMessages.map((it) =>
      it.payload.text === END_SIGNAL ? { ...it, payload: { text: END_NOTICE } } : it,
    )
    messages.value = [...messages.value, ...displayedMessages]
    void client.markRead(conversationId).catch(() => {})
  }

  async function offerNextPage(content: string) {
    if (!isMounted) return
    isOutcomeShown = true
    const wantsOrder = await showConfirm({ content, cancelText: '返回首页', confirmText: '查看订单' })
    if (!isMounted || !isActive.value) return
    if (wantsOrder) redirectTab('mine/orderDet/orderDet', { id: orderId })
    else switchTab('pages/home/index')
  }
  function showOutcome() {
    if (!isOutcomeShown) void offerNextPage(consultationResultText(order.value))
  }

  async function checkOrder() {
    if (!isConsultationUnderWay(order.value)) return
    const response = await call('GET', order_detail, { id: orderId })
    if (!response.ok || !response.data) return
    order.value = response.data
    if (!isConsultationUnderWay(response.data)) showOutcome()
  }
  async function checkQueue() {
    // Nobody is waiting in front of the buyer.
    if (queueLength.value !== undefined && queueLength.value <= 1) return
    const response = await call('GET', consultation_queue, { doctorId: doctor.id ?? '' })
    if (response.ok) queueLength.value = Number(response.data ?? 1)
  }

  async function handleMessages(incoming: ChatMessage[]) {
    addMessages(incoming)
    if (!incoming.some(({ payload }) => payload.text === END_SIGNAL)) return
    await checkOrder()
    showOutcome()
  }

  async function connect() {
    await client.logout().catch(() => {})
    const userID = fromJson<{ uuid?: string }>(access.healthInfo)?.uuid ?? ''
    const login = () => client.login(userID, access.userSig)
    client.onMessages((incoming) => void handleMessages(incoming))
    client.onReady(() => setTimeout(() => void startConversation(), READY_DELAY_MS))
    const { repeatLogin } = await login()
    if (!repeatLogin) return
    // The account was still logged in: replace that session with a new one.
    await client.logout().catch(() => {})
    await login()
  }
  async function startConversation() {
    if (!isMounted) return
    addMessages(await client.messages(conversationId, HISTORY_MESSAGE_COUNT).catch(() => []))
    // Every message to the doctor also contains the ID of the consultation.
    await client.send(doctor.uuid ?? '', [ONLINE_SIGNAL, access.comunicationid]).catch(() => {})
  }

  /** Message that the doctor may or may not have received, with the ids of the messages before it. */
  let unconfirmedMessage: { content: string; previousIds: Set<string> } | undefined
  async function findDeliveredMessage() {
    const incoming = await client.messages(conversationId, HISTORY_MESSAGE_COUNT)
    addMessages(incoming)
    return incoming.find(
      ({ id, flow, payload }) =>
        flow === 'out' && payload.text === unconfirmedMessage?.content && !unconfirmedMessage?.previousIds.has(id),
    )
  }
  /**
   * Sends a message, unless the history shows that the previous attempt has delivered it. Throws if the history can't
   * be loaded, because the message might then be sent twice.
   */
  async function deliver(content: string) {
    let sent = unconfirmedMessage && (await findDeliveredMessage())
    if (sent?.payload.text !== content) {
      unconfirmedMessage = { content, previousIds: new Set(messages.value.map(({ id }) => id)) }
      sent = await client.send(doctor.uuid ?? '', [content, access.comunicationid]).catch(findDeliveredMessage)
    }
    if (sent) unconfirmedMessage = undefined
    return sent
  }

  const send = oneAtATime(async () => {
    const content = text.value.trim()
    if (!content) return void msg('请输入内容')
    const sent = await deliver(content).catch(() => undefined)
    if (!sent) return void msg(NETWORK_ERROR)
    addMessages([sent])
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
    timer = setInterval(checkProgress, CHECK_INTERVAL_MS)
  })
  onHide(() => clearInterval(timer))
  onBeforeUnmount(() => {
    isMounted = false
    clearInterval(timer)
    void client.logout().catch(() => {})
  })
  void connect().catch(() => offerNextPage('与医生对话连接失败，不影响开方，请关注订单状态'))

  return reactive({ messages, text, queueLength, send })
}
