import { computed, reactive, ref } from 'vue'
import { useAnswer } from '@/kit/answer'
import { ask } from '@/kit/dialogs'
import { call } from '@/kit/http'
import { BAD_LINE, msg } from '@/kit/notices'
import { viewerId, isLogins } from '@/kit/signIn'
import { useTurning } from '@/sending/turning'
import type { Id } from '@/types/account'
import type { BehaviorCode } from '@/types/behavior'
import { behavior_get_new, behavior_save } from '@/types/endpoints'

/** How often the user has stopped following somebody: lists of the followed may still show their posts. */
export const unfollowed = ref(0)

/**
 * Whether the signed-in user follows somebody, or their shop, and the tap that changes it. One and the same request does
 * both, so it goes out only when the server has said how things stand. `changed` hears of each change.
 */
export function useFollow(
  what: (typeof BehaviorCode)['followUser' | 'followShop'],
  bindId: Id,
  changed: () => unknown,
) {
  // Whoever isn't signed in follows nobody, and isn't sent to the sign-in page for asking.
  const state = useAnswer<boolean>(
    async () => (viewerId() ? call('GET', behavior_get_new, { ...what, bindId }) : { ok: true, data: false }),
    false,
  )

  const turn = useTurning(state, {
    isOn: Boolean,
    send: () => call('POST', behavior_save, { ...what, bindId }),
    turned: (_, isFollowed) => isFollowed,
    done(isFollowed) {
      msg(isFollowed ? '已关注' : '已取消关注')
      if (!isFollowed) unfollowed.value++
      changed()
    },
  })

  async function toggle() {
    if (!isLogins(true)) return
    const wish = !state.data
    if (state.data === undefined && !(await state.load())) return void msg(BAD_LINE)
    if (Boolean(state.data) === wish) return
    if (wish || (await ask({ content: '确认取消关注?' }))) await turn()
  }

  return reactive({
    isFocus: computed(() => Boolean(state.data)),
    isBusy: computed(() => turn.isRunning() || state.waiting === 'loading'),
    toggle,
    load: () => state.load(),
  })
}
