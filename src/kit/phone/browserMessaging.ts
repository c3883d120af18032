/** Stand-in for the messaging service, through which users chat with doctors. Polls the server for new messages. */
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
  /** Identifies the logged-in user; empty after logout. */
  let userSignature = ''
  let latestMessageId = 0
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

  /** Requests new messages until the user logs out. Retries after network failures. */
  async function pollMessages(loginSignature: string) {
    const isLoggedIn = () => userSignature === loginSignature
    while (isLoggedIn()) {
      const newMessages = await request<MessageResponse[]>(`?after=${latestMessageId}`).catch(() => [])
      if (!isLoggedIn()) return
      latestMessageId = newMessages.at(-1)?.id ?? latestMessageId
      const doctorMessages = newMessages.filter(({ byDoctor }) => byDoctor)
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
      const previousMessages = await request<MessageResponse[]>()
      latestMessageId = previousMessages.at(-1)?.id ?? 0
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
