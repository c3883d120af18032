import { ref } from 'vue'
import type { Answered } from '@/kit/answer'
import { oneAtATime } from '@/kit/oneAtATime'
import { isAuth } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import { joinSmallShop, useFavourite } from '@/shop/goodsPage/goodsActions'
import type { ProductDetail } from '@/types/shop'
import { silenceLogin } from '@/utils/miniProgram'

/** Launched from these, the messaging platform signs visitors in before they buy. */
const VIDEO_SCENES = [1176, 1177, 1195]

/** What the user can do with the product of the page. */
export function useActions(product: Answered<ProductDetail>) {
  const isChoosing = ref(false)
  const isJoined = ref(false)

  const change = (changes: Partial<ProductDetail>) => void (product.data &&= { ...product.data, ...changes })

  function choose() {
    const isGuest = !isAuth() && getStorage('isVideoScene') && VIDEO_SCENES.includes(Number(getStorage('scene')))
    if (isGuest) void silenceLogin()
    else isChoosing.value = true
  }

  /** Puts the product into the user's small shop. */
  const join = oneAtATime(async ({ id }: ProductDetail) => {
    if (!(await joinSmallShop(id))) return
    change({ isJoinShop: true })
    isJoined.value = true
  })

  return { isChoosing, isJoined, change, choose, collect: useFavourite(product), join }
}
