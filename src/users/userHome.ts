import { reactive, ref } from 'vue'
import { useAnswer } from '@/kit/answer'
import { call, callAloud } from '@/kit/http'
import { onShow } from '@/kit/lifecycle'
import { viewerId } from '@/kit/signIn'
import { BehaviorCode } from '@/types/behavior'
import { user_detail, user_record_showOrHide_get, user_save } from '@/types/endpoints'
import { useFollow } from './follow'

/**
 * What a person's pages in the shop and in the community have in common: who it is, what they hide, and whether the user
 * follows them there, all of it anew at each show. Each page has its own cover and its own followers.
 */
export function useUserHome(userId: string, page: 'shop' | 'community') {
  const profile = useAnswer(() => call('GET', user_detail, { userId }))
  const hidden = useAnswer(() => call('GET', user_record_showOrHide_get, { userId }), {})
  const follow = useFollow(page === 'shop' ? BehaviorCode.followShop : BehaviorCode.followUser, userId, profile.load)
  /** Somebody else may have signed in meanwhile. */
  const isOwner = ref(false)

  /** Keeps the address of a new cover; the other page's stays. */
  async function saveCover(address: string) {
    const { interactImg, shopBrief, shopImg } = profile.data ?? {}
    const changed = page === 'shop' ? { shopImg: address } : { interactImg: address }
    await callAloud('POST', user_save, { interactImg, shopBrief, shopImg, ...changed }, false)
    // Also when its answer got lost: the cover may have arrived.
    await profile.load()
  }

  function load() {
    isOwner.value = userId !== '' && String(viewerId()) === userId
    void profile.load()
    void hidden.load()
    if (!isOwner.value) void follow.load()
  }
  onShow(load)

  return reactive({ profile, hidden, follow, isOwner, saveCover, load })
}
