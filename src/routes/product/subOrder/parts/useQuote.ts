import { computed, reactive, shallowRef, watch } from 'vue'
import { call, callAloud } from '@/kit/http'
import type { Fields } from '@/types/endpoint'
import type { Endpoint } from '@/types/endpoint'

/**
 * What the server charges for the choices made, asked anew whenever they change. An answer counts for those choices only
 * for which it was given. Without a question nothing is charged.
 */
export function useQuote<Answer>(path: Endpoint<Answer>, question: () => Fields | undefined) {
  const asked = computed(() => JSON.stringify(question()))
  const kept = shallowRef<{ asked: string; data: Answer }>()
  const data = computed(() => (kept.value?.asked === asked.value ? kept.value?.data : undefined))
  let running = 0

  async function ask(send = call) {
    const fields = question()
    const mine = asked.value
    if (!fields) return
    running++
    const answer = await send('GET', path, fields)
    running--
    if (answer.ok && answer.data !== undefined && mine === asked.value) kept.value = { asked: mine, data: answer.data }
  }
  const isKnown = () => !question() || data.value !== undefined

  watch(asked, () => void ask())

  return reactive({
    data,
    refresh: () => void (running || ask()),
    /** Waits for what isn't known yet. False when it can't be had, of which the user has been told. */
    async settle(): Promise<boolean> {
      if (!isKnown()) await ask(callAloud)
      return isKnown()
    },
  })
}
