import { computed, ref } from 'vue'
import { useAnswer, type Answered } from '@/kit/answer'
import type { Outcome } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { usePager, type PageForm, type Rows } from '@/kit/pager'
import { loadOwn } from '@/kit/viewer'
import type { Id } from '@/types/account'

/**
 * What a list of one's own needs: its tabs, each with what the server is asked for and the figure behind its name, a page of
 * rows, and, where tabs have figures, how many there are in each state.
 */
export interface ReviewSource<Row, Filter, Figure extends string = string> {
  tabs: { name: string; filter: Filter; count?: Figure }[]
  load: (form: PageForm, user: Id, filter: Filter) => Promise<Outcome<Rows<Row>>>
  /** How many rows a page has. */
  limit?: number
  count?: () => Promise<Outcome<Partial<Record<Figure, number>>>>
}

/** A figure out of an answer: what the server leaves out is none, but what could not be had isn't told as none. */
export function figureOf<Answer>(
  { data, waiting, missing }: Answered<Answer>,
  read: (data: NonNullable<Answer>) => number | undefined,
) {
  if (data) return read(data) ?? 0
  return waiting === 'failed' && missing !== 'none' ? '--' : 0
}

/**
 * The user's own contributions of one kind by the state of their review. They are asked for anew at each show, for which
 * `turnsTo` may name another tab.
 */
export function useReviewList<Row, Filter, Figure extends string>(
  { tabs, load, limit = 10, count = async () => ({ ok: true, data: {} }) }: ReviewSource<Row, Filter, Figure>,
  turnsTo: () => number | undefined = () => undefined,
) {
  const tab = ref(0)
  const pager = usePager<Row, number>(limit, (form, at) => loadOwn((user) => load(form, user, tabs[at]!.filter)), {
    query: tab,
    empties: true,
  })
  const counts = useAnswer<Partial<Record<string, number>>>(count)

  const figure = (name: string) => figureOf(counts, (it) => it[name])
  const names = computed(() => tabs.map(({ name, count: counted }) => (counted ? `${name}(${figure(counted)})` : name)))

  function chooseTab(to: number) {
    void pager.choose(to)
    void counts.load()
  }
  function refresh() {
    void counts.load()
    return pager.refresh()
  }
  /** As in the pager. Figures that have failed with the rows are asked for with them. */
  function more() {
    if (counts.missing) void counts.load()
    pager.more()
  }
  function remove(isUnwanted: (row: Row) => boolean) {
    pager.remove(isUnwanted)
    void counts.load()
  }
  onShow(() => {
    const to = turnsTo()
    if (to === undefined) void refresh()
    else chooseTab(to)
  })

  return { ...pager, tab, names, chooseTab, refresh, more, remove }
}
