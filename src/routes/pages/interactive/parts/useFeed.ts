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

const PAGE_SIZE = 3
const recentOnly = { dateType: 1 }

/** Tabs with their request fields. Both `latest` and `newest` return the newest moments first. */
export const feeds: { name: string; queryFields: () => UntypedFields }[] = [
  {
    name: '综合',
    queryFields: () => ({ type: MomentType.post, ...recentOnly, orderType: MomentSortOrder.mixed, isWeight: 1 }),
  },
  {
    name: '最新',
    queryFields: () => ({ type: MomentType.post, ...recentOnly, orderType: MomentSortOrder.latest }),
  },
  {
    name: '已关注',
    queryFields: () => ({
      type: MomentType.post,
      followed: 1,
      toUserId: signedInUserId(),
      orderType: MomentSortOrder.newest,
    }),
  },
  ...otherTypeTabs.map(({ name, type }) => ({
    name,
    queryFields: () => ({ type, orderType: MomentSortOrder.newest }),
  })),
]

/** Returns the stored feed, which is shown until the first response. */
function readStoredFeed() {
  const storedMoments = getStorage('officeList')
  return Array.isArray(storedMoments) ? storedMoments.map(toShownMoment) : []
}

export function useFeed(scrollToStart: () => void) {
  const { page } = usePage()
  const tabIndex = ref(0)
  let viewerId = signedInUserId()
  let previousUnfollowCount = unfollowCount.value
  const findNewPostTab = watchNewPosts(feeds)

  const pager = useMoments(PAGE_SIZE, load, { query: tabIndex, scrollToStart, initialRows: readStoredFeed() })

  async function load(pageFields: { page: number }, tab: number) {
    const requestingUserId = signedInUserId()
    const response = await loadMoments({ ...pageFields, ...feeds[tab]!.queryFields() })
    // Don't store the likes of a user who has signed out in the meantime.
    const isCurrent = tab === tabIndex.value && requestingUserId === signedInUserId()
    if (response.ok && isCurrent && pageFields.page === 1) setStorage('officeList', response.data ?? [])
    return response
  }

  async function choose(tab: number) {
    const hideLoading = loadIng()
    await pager.reloadWith(tab)
    hideLoading()
  }

  /**
   * Refreshes the feed when the page becomes active; if the user has scrolled down, only after a change of user or an
   * unfollow. If the user has just written a post, opens the tab that contains it.
   */
  function refreshOnShow() {
    const hasUserChanged = signedInUserId() !== viewerId
    const hasUnfollowed = unfollowCount.value !== previousUnfollowCount
    viewerId = signedInUserId()
    previousUnfollowCount = unfollowCount.value
    const newPostTab = findNewPostTab()
    if (newPostTab !== undefined) {
      scrollToStart()
      return choose(newPostTab)
    }
    const showsFollowedUsers = 'followed' in feeds[tabIndex.value]!.queryFields()
    // Likes and votes depend on the signed-in user.
    if (hasUserChanged || (hasUnfollowed && showsFollowedUsers)) return pager.refresh()
    const isReading = pager.pageList.value.length > PAGE_SIZE && (page.scrollContainer?.scrollTop ?? 0) > 0
    if (!isReading) return pager.reload()
  }

  return reactive({ ...pager, tabIndex, choose, refreshOnShow })
}
