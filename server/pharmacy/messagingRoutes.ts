/** Stand-in for the external messaging service through which buyers and doctors chat. */
import type { Context, Hono } from 'hono'
import type { World } from '../world'
import { addBuyerMessage } from './consultationSteps'

/** Maximum number of messages in the first response. Later responses contain all newer messages. */
const PAGE_SIZE = 15
const SAMPLE_RATE = 8000
const VOICE_SECONDS = 2

/** Returns a quiet tone in place of the doctor's voice message: a mono WAV file with 8 bits per sample. */
function createVoiceMessage(): Uint8Array<ArrayBuffer> {
  const size = SAMPLE_RATE * VOICE_SECONDS
  const file = new DataView(new ArrayBuffer(44 + size))
  const write = (at: number, text: string) =>
    [...text].forEach((it, index) => file.setUint8(at + index, it.charCodeAt(0)))
  // The first 44 bytes are the header.
  write(0, 'RIFF')
  file.setUint32(4, 36 + size, true)
  write(8, 'WAVEfmt ')
  file.setUint32(16, 16, true)
  file.setUint16(20, 1, true)
  file.setUint16(22, 1, true)
  file.setUint32(24, SAMPLE_RATE, true)
  file.setUint32(28, SAMPLE_RATE, true)
  file.setUint16(32, 1, true)
  file.setUint16(34, 8, true)
  write(36, 'data')
  file.setUint32(40, size, true)
  for (let at = 0; at < size; at++) {
    const fade = Math.sin((Math.PI * at) / size)
    file.setUint8(44 + at, 128 + 40 * fade * Math.sin((2 * Math.PI * 220 * at) / SAMPLE_RATE))
  }
  return new Uint8Array(file.buffer)
}

export function messagingRoutes(app: Hono, world: World) {
  function findConsultation(c: Context) {
    world.scheduler.runDueActions()
    return world.consultations.bySignature(c.req.header('authorization') ?? '')
  }
  const refuse = (c: Context) => c.json({ error: 'unknown signature' }, 403)

  app.get('/partner/messaging/messages', (c) => {
    const consultation = findConsultation(c)
    if (!consultation) return refuse(c)
    const lastReceivedId = c.req.query('after')
    const { messages } = consultation
    return c.json(
      lastReceivedId === undefined
        ? messages.slice(-PAGE_SIZE)
        : messages.filter(({ id }) => id > Number(lastReceivedId)),
    )
  })
  app.post('/partner/messaging/messages', async (c) => {
    const consultation = findConsultation(c)
    if (!consultation) return refuse(c)
    const { text } = await c.req.json<{ text: string }>()
    return c.json(addBuyerMessage(world, consultation.id, text))
  })
  app.get('/partner/messaging/voice.wav', (c) => c.body(createVoiceMessage(), 200, { 'content-type': 'audio/wav' }))
}
