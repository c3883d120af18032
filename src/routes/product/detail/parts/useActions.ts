import { ref } from 'vue'
import type { Answered } from '@/kit/answer'
import { isAuth } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import { useFavourite, useJoining } from '@/shop/goodsPage/goodsActions'
import { OrderType } from '@/types/cart'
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

  const join = useJoining(product, OrderType.ordinary, () => (isJoined.value = true))
  return { isChoosing, isJoined, change, choose, collect: useFavourite(product), join }
}
