import { computed, reactive, watch } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import type { Endpoint, Fields } from '@/types/endpoint'

/**
 * What the server charges for the choices made, asked anew whenever they change. An answer counts for those choices only
 * for which it was given. Without a question nothing is charged; `none` stands for an answer without data.
 */
export function useQuote<Answer>(path: Endpoint<Answer>, question: () => Fields | undefined, none?: Answer) {
  const asked = computed(() => JSON.stringify(question()))
  const quote = useAnswer(async () => {
    const mine = asked.value
    const answer = await call('GET', path, question())
    if (!answer.ok) return answer
    const charge = answer.data ?? none
    return { ok: true, data: charge && { asked: mine, charge } }
  })
  let running: { asked: string; end: Promise<boolean> } | undefined

  /** Whether it is known what is charged. The same question isn't asked twice at a time. */
  async function load(): Promise<boolean> {
    if (!question()) return true
    if (running?.asked !== asked.value) running = { asked: asked.value, end: quote.load() }
    const mine = running
    const isKnown = await mine.end
    if (running === mine) running = undefined
    return isKnown
  }
  watch(asked, load)
  const data = computed(() => (quote.data && quote.data.asked === asked.value ? quote.data.charge : undefined))

  return reactive({
    data,
    /** Nothing is asked where nothing is charged. */
    isKnown: computed(() => !question() || data.value !== undefined),
    missing: computed(() => (question() ? quote.missing : undefined)),
    load,
    /** The same, unless the charge for these choices is known already. */
    settle: async () => data.value !== undefined || load(),
  })
}
