import { reactive, ref, watch } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/notices'
import type { RankNode } from '@/types/catalogue'
import { list_rank } from '@/types/endpoints'

/** `#A89B93` is listed twice so that it is chosen twice as often. */
const COLOURS = ['#7094CC', '#C49480', '#E1B55E', '#CF907F', '#828AD2', '#83AA8D', '#A89B93', '#A89B93', '#7897CE']

export interface Board extends RankNode {
  colour: string
}
const coloured = (nodes: RankNode[]): Board[] =>
  nodes.map((it) => ({ ...it, colour: COLOURS[Math.floor(Math.random() * COLOURS.length)]! }))

/** Indexes of the chosen language and tab. */
interface Place {
  language: number
  tab: number
}
interface Shelf {
  place: Place
  /** Empty if the language contains rankings directly, without tabs. */
  tabs: RankNode[]
  boards: Board[]
}

const below = async (node?: RankNode): Promise<Outcome<RankNode[]>> =>
  node ? call('GET', list_rank, { pid: node.id }) : { ok: true, data: [] }

/**
 * Loads the tabs and rankings of a language. The response for a language contains either tabs or rankings; only tabs
 * have children.
 */
async function shelfOf(place: Place, language?: RankNode, knownTabs?: RankNode[]): Promise<Outcome<Shelf>> {
  const nodes: Outcome<RankNode[]> = knownTabs ? { ok: true, data: knownTabs } : await below(language)
  if (!nodes.ok) return nodes
  const upper = nodes.data ?? []
  const boards = await below(upper[place.tab])
  if (!boards.ok) return boards
  const lower = boards.data ?? []
  const hasTabs = knownTabs || lower.length > 0
  return {
    ok: true,
    data: hasTabs ? { place, tabs: upper, boards: coloured(lower) } : { place, tabs: [], boards: coloured(upper) },
  }
}

export function useRankings() {
  const languages = useAnswer(() => call('GET', list_rank, { pid: 0 }), [])
  const place = ref<Place>({ language: 0, tab: 0 })
  const shelf = useAnswer(async (): Promise<Outcome<Shelf>> => {
    const { language } = place.value
    const shown = shelf.data
    const answer = await shelfOf(
      place.value,
      languages.data?.[language],
      shown?.place.language === language ? shown.tabs : undefined,
    )
    if (shown && !answer.ok && answer.why === 'no-answer') msg(NETWORK_ERROR)
    return answer
  })

  watch(
    () => languages.data,
    () => shelf.load(),
    { once: true },
  )
  const load = () => (languages.data ? shelf : languages).load()
  /** If the new choice can't be loaded, the previous one is selected again. */
  async function choose(next: Place) {
    place.value = next
    const chosen = place.value
    if (!(await shelf.load()) && place.value === chosen && shelf.data) place.value = shelf.data.place
  }

  void load()
  return reactive({
    languages,
    place,
    shelf,
    load,
    chooseLanguage: (language: number) => choose({ language, tab: 0 }),
    /** While another language is loading, the visible tabs still belong to the previous one. */
    chooseTab: (tab: number) => shelf.data && choose({ language: shelf.data.place.language, tab }),
  })
}
