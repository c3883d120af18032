import { reactive, ref } from 'vue'
import { useMoments } from '@/community/momentList'
import { loadMoments, shownMoment } from '@/community/moments'
import { watchWritten } from '@/community/momentState'
import { otherFeeds } from '@/community/postKinds'
import type { Fields } from '@/types/endpoint'
import { loadIng } from '@/kit/notices'
import { usePage } from '@/kit/pages'
import { isAuth } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import { MomentSortOrder, MomentType } from '@/types/moments'

const LIMIT = 3
const recent = { dateType: 1 }

export const feeds: { name: string; fields: () => Fields }[] = [
  { name: '综合', fields: () => ({ type: MomentType.post, ...recent, orderType: MomentSortOrder.mixed, isWeight: 1 }) },
  { name: '最新', fields: () => ({ type: MomentType.post, ...recent, orderType: MomentSortOrder.latest }) },
  {
    name: '已关注',
    fields: () => ({ type: MomentType.post, followed: 1, toUserId: isAuth(), orderType: MomentSortOrder.newest }),
  },
  ...otherFeeds.map(({ name, type }) => ({ name, fields: () => ({ type, orderType: MomentSortOrder.newest }) })),
]

/** What the device has kept of the last feed; anything else that may lie there counts as nothing. */
function heldMoments() {
  const held = getStorage('officeList')
  return Array.isArray(held) ? held.map(shownMoment) : []
}

/** The feed of the chosen tab. `toStart` takes the reader back to its first row. */
export function useFeed(toStart: () => void) {
  const { page } = usePage()
  const chosen = ref(0)
  /** The tab whose rows are on the screen. */
  let shown = 0
  let viewer = isAuth()
  const justWritten = watchWritten(feeds)

  const pager = useMoments(LIMIT, load, { held: heldMoments() })

  async function load(form: { page: number }) {
    const [tab, asking] = [chosen.value, isAuth()]
    const answer = await loadMoments({ ...form, ...feeds[tab]!.fields() })
    if (answer.ok && tab === chosen.value) {
      shown = tab
      // Who has signed out meanwhile leaves no likes behind.
      if (form.page === 1 && asking === isAuth()) setStorage('officeList', answer.data ?? [])
    }
    return answer
  }

  /** Shows the newest of a tab. When that fails, the tab of the rows that stay is the chosen one again. */
  async function choose(tab: number) {
    chosen.value = tab
    const hide = loadIng()
    await pager.reload()
    hide()
    if (pager.state.value === 'failed') chosen.value = shown
  }

  /** Each time the page shows, the feed is fresh, unless the reader has gone down it: then their place counts more. */
  function show() {
    const before = viewer
    viewer = isAuth()
    const written = justWritten()
    if (written !== undefined) {
      toStart()
      return choose(written)
    }
    // Likes and votes are those of the viewer.
    if (viewer !== before) return pager.refresh()
    const isReading = pager.pageList.value.length > LIMIT && (page.box?.scrollTop ?? 0) > 0
    if (!isReading) return pager.reload()
  }

  return reactive({ ...pager, chosen, choose, show })
}
