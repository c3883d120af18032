/** Messaging service in a browser. Polls the stand-in server for new messages while the user is logged in. */
import type { ChatMessage, MessagingClient } from './shell'

const ADDRESS = '/partner/messaging/messages'
const PAUSE = 1500

interface Answer {
  id: number
  byDoctor: boolean
  type: string
  payload: ChatMessage['payload']
}
const messageOf = ({ id, byDoctor, type, payload }: Answer): ChatMessage => ({
  id: String(id),
  type,
  flow: byDoctor ? 'in' : 'out',
  payload,
})

export function browserMessaging(): MessagingClient {
  let signature = ''
  let latestId = 0
  let whenReady = () => {}
  let receive: (messages: ChatMessage[]) => void = () => {}

  async function ask<Data>(query = '', message?: object): Promise<Data> {
    const answer = await fetch(`${ADDRESS}${query}`, {
      headers: { authorization: signature, 'content-type': 'application/json' },
      ...(message && { method: 'POST', body: JSON.stringify(message) }),
    })
    if (!answer.ok) throw new Error(`messaging: ${answer.status}`)
    return (await answer.json()) as Data
  }

  /** A dropped response does no harm, as the next one contains all messages since `latestId`. */
  async function listen(as: string) {
    const isLoggedIn = () => signature === as
    while (isLoggedIn()) {
      const received = await ask<Answer[]>(`?after=${latestId}`).catch(() => [])
      if (!isLoggedIn()) return
      latestId = received.at(-1)?.id ?? latestId
      const others = received.filter(({ byDoctor }) => byDoctor)
      if (others.length) receive(others.map(messageOf))
      await new Promise((resolve) => setTimeout(resolve, PAUSE))
    }
  }

  return {
    async logout() {
      signature = ''
    },
    async login(_, userSig) {
      signature = userSig
      const received = await ask<Answer[]>()
      latestId = received.at(-1)?.id ?? 0
      setTimeout(() => {
        whenReady()
        void listen(userSig)
      })
      return { repeatLogin: false }
    },
    onReady: (ready) => void (whenReady = ready),
    onMessages: (listener) => void (receive = listener),
    send: async (_, [text]) => messageOf(await ask<Answer>('', { text })),
    messages: async (_, count) => (await ask<Answer[]>()).slice(-count).map(messageOf),
    markRead: () => Promise.resolve(),
  }
}
