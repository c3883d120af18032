import { computed, reactive, watch } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call } from '@/kit/http'
import type { Endpoint, Fields } from '@/types/endpoint'

/**
 * What the server charges for the current choices, requested again whenever they change. A response is used only for
 * the choices that it was requested for. If `question` returns undefined, nothing is charged. `none` replaces a
 * response without data.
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

  /** Returns whether the charge is known. Identical requests in flight are shared. */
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
    /** Also true if there is nothing to charge. */
    isKnown: computed(() => !question() || data.value !== undefined),
    missing: computed(() => (question() ? quote.missing : undefined)),
    load,
    /** Loads the charge unless it is already known for the current choices. */
    settle: async () => data.value !== undefined || load(),
  })
}
