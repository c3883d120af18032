import type { ChatMessage } from '@/kit/phone/shell'
import type { TranscriptLine } from '@/types/pharmacy'

export const toChatMessages = (lines: TranscriptLine[]): ChatMessage[] =>
  lines.map(({ type, flow, msg }, index) => ({ id: `line ${index}`, type, flow, payload: { text: msg } }))
