import { reactive, ref, watch } from 'vue'
import { useResource } from '@/kit/resource'
import { call, type Outcome } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import type { RankNode } from '@/types/catalogue'
import { list_rank } from '@/types/endpoints'

/** Random colours of the ranking tiles. `#A89B93` is listed twice so that it is chosen twice as often. */
const TILE_COLOURS = ['#7094CC', '#C49480', '#E1B55E', '#CF907F', '#828AD2', '#83AA8D', '#A89B93', '#A89B93', '#7897CE']

export interface Ranking extends RankNode {
  colour: string
}
const withRandomColours = (nodes: RankNode[]): Ranking[] =>
  nodes.map((it) => ({ ...it, colour: TILE_COLOURS[Math.floor(Math.random() * TILE_COLOURS.length)]! }))

interface RankSelection {
  languageIndex: number
  tabIndex: number
}
/** The rankings of one language and tab. */
interface RankingGroup {
  selection: RankSelection
  /** Empty if the language contains rankings directly, without tabs. */
  tabs: RankNode[]
  rankings: Ranking[]
}

const loadChildren = async (node?: RankNode): Promise<Outcome<RankNode[]>> =>
  node ? call('GET', list_rank, { pid: node.id }) : { ok: true, data: [] }

/**
 * Loads the tabs of a language and the rankings of the selected tab. The response for a language contains either tabs
 * or rankings. They look the same, but only tabs have children.
 */
async function loadRankingGroup(
  selection: RankSelection,
  language?: RankNode,
  loadedTabs?: RankNode[],
): Promise<Outcome<RankingGroup>> {
  const nodes: Outcome<RankNode[]> = loadedTabs ? { ok: true, data: loadedTabs } : await loadChildren(language)
  if (!nodes.ok) return nodes
  const topNodes = nodes.data ?? []
  const children = await loadChildren(topNodes[selection.tabIndex])
  if (!children.ok) return children
  const childNodes = children.data ?? []
  const hasTabs = loadedTabs || childNodes.length > 0
  return {
    ok: true,
    data: hasTabs
      ? { selection, tabs: topNodes, rankings: withRandomColours(childNodes) }
      : { selection, tabs: [], rankings: withRandomColours(topNodes) },
  }
}

export function useRankings() {
  const languages = useResource(() => call('GET', list_rank, { pid: 0 }), [])
  const selection = ref<RankSelection>({ languageIndex: 0, tabIndex: 0 })
  const rankingGroup = useResource(async (): Promise<Outcome<RankingGroup>> => {
    const { languageIndex } = selection.value
    const previousGroup = rankingGroup.data
    const hasLoadedTabs = previousGroup?.selection.languageIndex === languageIndex && previousGroup.tabs.length > 0
    const response = await loadRankingGroup(
      selection.value,
      languages.data?.[languageIndex],
      hasLoadedTabs ? previousGroup.tabs : undefined,
    )
    // Without a previous group, the page itself shows that loading has failed.
    if (previousGroup && !response.ok && response.reason === 'no-response') msg(NETWORK_ERROR)
    return response
  })

  watch(
    () => languages.data,
    () => rankingGroup.load(),
    { once: true },
  )
  const load = () => (languages.data ? rankingGroup : languages).load()
  /** If loading fails, returns to the previous selection. */
  async function select(newSelection: RankSelection) {
    selection.value = newSelection
    const requestedSelection = selection.value
    if (!(await rankingGroup.load()) && selection.value === requestedSelection && rankingGroup.data)
      selection.value = rankingGroup.data.selection
  }

  void load()
  return reactive({
    languages,
    selection,
    rankingGroup,
    load,
    chooseLanguage: (languageIndex: number) => select({ languageIndex, tabIndex: 0 }),
    /** While another language is loading, the visible tabs still belong to the previous one. */
    chooseTab: (tabIndex: number) =>
      rankingGroup.data && select({ languageIndex: rankingGroup.data.selection.languageIndex, tabIndex }),
  })
}
