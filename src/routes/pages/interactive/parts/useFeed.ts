import { reactive, ref } from 'vue'
import { useMoments } from '@/community/momentList'
import { loadMoments, toShownMoment } from '@/community/moments'
import { watchNewPosts } from '@/community/momentState'
import { otherTypeTabs } from '@/community/postKinds'
import type { UntypedFields } from '@/types/endpoint'
import { loadIng } from '@/kit/toasts'
import { usePage } from '@/kit/pages'
import { signedInUserId } from '@/kit/signIn'
import { getStorage, setStorage } from '@/kit/storage'
import { MomentSortOrder, MomentType } from '@/types/moments'
import { unfollowCount } from '@/users/follow'

const LIMIT = 3
const recent = { dateType: 1 }

export const feeds: { name: string; fields: () => UntypedFields }[] = [
  { name: '综合', fields: () => ({ type: MomentType.post, ...recent, orderType: MomentSortOrder.mixed, isWeight: 1 }) },
  { name: '最新', fields: () => ({ type: MomentType.post, ...recent, orderType: MomentSortOrder.latest }) },
  {
    name: '已关注',
    fields: () => ({
      type: MomentType.post,
      followed: 1,
      toUserId: signedInUserId(),
      orderType: MomentSortOrder.newest,
    }),
  },
  ...otherTypeTabs.map(({ name, type }) => ({ name, fields: () => ({ type, orderType: MomentSortOrder.newest }) })),
]

/** Returns the stored feed, which is shown until the first response. Malformed data counts as empty. */
function readStoredFeed() {
  const initialRows = getStorage('officeList')
  return Array.isArray(initialRows) ? initialRows.map(toShownMoment) : []
}

/** Feed of the selected tab. `scrollToStart` scrolls to the first post. */
export function useFeed(scrollToStart: () => void) {
  const { page } = usePage()
  const tabIndex = ref(0)
  let viewerId = signedInUserId()
  let lastFollowCount = unfollowCount.value
  const findNewPostTab = watchNewPosts(feeds)

  const pager = useMoments(LIMIT, load, { query: tabIndex, scrollToStart, initialRows: readStoredFeed() })

  async function load(form: { page: number }, tab: number) {
    const requestingUser = signedInUserId()
    const response = await loadMoments({ ...form, ...feeds[tab]!.fields() })
    // Don't store the likes of a user who has signed out in the meantime.
    const isCurrent = tab === tabIndex.value && requestingUser === signedInUserId()
    if (response.ok && isCurrent && form.page === 1) setStorage('officeList', response.data ?? [])
    return response
  }

  async function choose(tab: number) {
    const hideLoading = loadIng()
    await pager.reloadWith(tab)
    hideLoading()
  }

  /**
   * Refreshes the feed when the page becomes active, unless that would cost the user the scroll position. If the user
   * has just written a post, opens the tab that contains it.
   */
  function refreshOnShow() {
    const previous = { viewer: viewerId, lastFollowCount }
    viewerId = signedInUserId()
    lastFollowCount = unfollowCount.value
    const newPostTab = findNewPostTab()
    if (newPostTab !== undefined) {
      scrollToStart()
      return choose(newPostTab)
    }
    const hasFollowChanged =
      lastFollowCount !== previous.lastFollowCount && 'followed' in feeds[tabIndex.value]!.fields()
    // Likes and votes depend on the signed-in user.
    if (viewerId !== previous.viewer || hasFollowChanged) return pager.refresh()
    const isReading = pager.pageList.value.length > LIMIT && (page.scrollContainer?.scrollTop ?? 0) > 0
    if (!isReading) return pager.reload()
  }

  return reactive({ ...pager, tabIndex, choose, refreshOnShow })
}
