import { reactive, ref } from 'vue'
import { useResource } from '@/kit/resource'
import { call, callOrNotify } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { signedInUserId } from '@/kit/signIn'
import { BehaviorCode } from '@/types/behavior'
import { user_detail, user_record_showOrHide_get, user_save } from '@/types/endpoints'
import { useFollow } from './follow'

/**
 * Data of a user's page in the shop or in the community: profile, hidden sections and follow state. Reloaded on each
 * `onShow`. The two pages have different covers and followers.
 */
export function useUserHome(userId: string, page: 'shop' | 'community') {
  const profile = useResource(() => call('GET', user_detail, { userId }))
  const hiddenSections = useResource(() => call('GET', user_record_showOrHide_get, { userId }), {})
  const follow = useFollow(page === 'shop' ? BehaviorCode.followShop : BehaviorCode.followUser, userId, profile.load)
  /** Whether this is the signed-in user's own page. Updated on each load, because another user may have signed in. */
  const isOwner = ref(false)

  /** Saves the cover of this page; the cover of the other page stays unchanged. */
  async function saveCover(coverUrl: string) {
    const { interactImg, shopBrief, shopImg } = profile.data ?? {}
    const changedCover = page === 'shop' ? { shopImg: coverUrl } : { interactImg: coverUrl }
    await callOrNotify('POST', user_save, { interactImg, shopBrief, shopImg, ...changedCover }, { showLoading: false })
    // Reload even if the request failed: the server may have saved the cover before the response was dropped.
    await profile.load()
  }

  function load() {
    isOwner.value = userId !== '' && String(signedInUserId()) === userId
    void profile.load()
    void hiddenSections.load()
    if (!isOwner.value) void follow.load()
  }
  onShow(load)

  return reactive({ profile, hiddenSections, follow, isOwner, saveCover, load })
}
