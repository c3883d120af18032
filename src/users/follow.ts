import { computed, reactive, ref } from 'vue'
import { useResource } from '@/kit/resource'
import { showConfirm } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { NETWORK_ERROR, msg } from '@/kit/toasts'
import { requireSignIn, signedInUserId } from '@/kit/signIn'
import { useToggle } from '@/sending/toggle'
import type { Id } from '@/types/account'
import type { BehaviorCode } from '@/types/behavior'
import { behavior_get_new, behavior_save } from '@/types/endpoints'

/** Number of unfollows since the app started. If it has changed, the feed of followed users is stale. */
export const unfollowCount = ref(0)

/**
 * Follow state of a user or shop, and the function that toggles it. The same request follows and unfollows, so it is
 * sent only once the current state is known. `onChange` is called after each follow and unfollow.
 */
export function useFollow(
  followType: (typeof BehaviorCode)['followUser' | 'followShop'],
  bindId: Id,
  onChange: () => unknown,
) {
  // Signed-out users follow nobody, and the request would redirect them to the sign-in page.
  const state = useResource<boolean>(
    async () =>
      signedInUserId() ? call('GET', behavior_get_new, { ...followType, bindId }) : { ok: true, data: false },
    false,
  )

  const sendToggle = useToggle(state, {
    isOn: Boolean,
    send: () => call('POST', behavior_save, { ...followType, bindId }),
    withToggled: (_, isFollowed) => isFollowed,
    onToggled(isFollowed) {
      msg(isFollowed ? '已关注' : '已取消关注')
      if (!isFollowed) unfollowCount.value++
      onChange()
    },
  })

  async function toggle() {
    if (!requireSignIn()) return
    const shouldFollow = !state.data
    if (state.data === undefined && !(await state.load())) return void msg(NETWORK_ERROR)
    const isAlreadyDone = Boolean(state.data) === shouldFollow
    if (isAlreadyDone) return
    if (shouldFollow || (await showConfirm({ content: '确认取消关注?' }))) await sendToggle()
  }

  return reactive({
    /** Whether the signed-in user follows this user or shop. */
    isFocus: computed(() => Boolean(state.data)),
    isBusy: computed(() => sendToggle.isRunning() || state.loadState === 'loading'),
    toggle,
    load: () => state.load(),
  })
}
