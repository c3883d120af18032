/** Messaging service in a browser. Polls the stand-in server for new messages while the user is logged in. */
import type { ChatMessage, MessagingClient } from './shell'

const MESSAGES_URL = '/partner/messaging/messages'
const POLL_INTERVAL_MS = 1500

interface MessageResponse {
  id: number
  byDoctor: boolean
  type: string
  payload: ChatMessage['payload']
}
const toChatMessage = ({ id, byDoctor, type, payload }: MessageResponse): ChatMessage => ({
  id: String(id),
  type,
  flow: byDoctor ? 'in' : 'out',
  payload,
})

export function browserMessaging(): MessagingClient {
  let userSignature = ''
  let latestId = 0
  let onLoggedIn = () => {}
  let onNewMessages: (messages: ChatMessage[]) => void = () => {}

  async function request<Data>(query = '', message?: object): Promise<Data> {
    const response = await fetch(`${MESSAGES_URL}${query}`, {
      headers: { authorization: userSignature, 'content-type': 'application/json' },
      ...(message && { method: 'POST', body: JSON.stringify(message) }),
    })
    if (!response.ok) throw new Error(`messaging: ${response.status}`)
    return (await response.json()) as Data
  }

  /**
   * Requests new messages until the user logs out. A dropped response does no harm, as the next one contains all
   * messages since `latestId`.
   */
  async function pollMessages(loginSignature: string) {
    const isLoggedIn = () => userSignature === loginSignature
    while (isLoggedIn()) {
      const received = await request<MessageResponse[]>(`?after=${latestId}`).catch(() => [])
      if (!isLoggedIn()) return
      latestId = received.at(-1)?.id ?? latestId
      const doctorMessages = received.filter(({ byDoctor }) => byDoctor)
      if (doctorMessages.length) onNewMessages(doctorMessages.map(toChatMessage))
      await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL_MS))
    }
  }

  return {
    async logout() {
      userSignature = ''
    },
    async login(_, userSig) {
      userSignature = userSig
      const received = await request<MessageResponse[]>()
      latestId = received.at(-1)?.id ?? 0
      setTimeout(() => {
        onLoggedIn()
        void pollMessages(userSig)
      })
      return { repeatLogin: false }
    },
    onReady: (ready) => void (onLoggedIn = ready),
    onMessages: (listener) => void (onNewMessages = listener),
    send: async (_, [text]) => toChatMessage(await request<MessageResponse>('', { text })),
    messages: async (_, count) => (await request<MessageResponse[]>()).slice(-count).map(toChatMessage),
    markRead: () => Promise.resolve(),
  }
}
