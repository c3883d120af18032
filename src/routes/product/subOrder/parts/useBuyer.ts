import { computed, reactive, ref, shallowRef } from 'vue'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { updateUser } from '@/kit/signIn'
import { getStorage } from '@/kit/storage'
import { user_centre } from '@/types/endpoints'
import { excludeSpecial } from '@/utils/texts'

const storedUser = () => getStorage('userInfo') || undefined

/**
 * Contact details for pickup, which default to the user's own. Overseas orders also need the buyer's legal name and ID
 * card number.
 */
export function useBuyer() {
  const user = shallowRef(storedUser())
  const userCentre = useResource(() => call('GET', user_centre))
  const typedName = ref<string>()
  const typedPhone = ref<string>()

  const realName = computed({
    get: () => typedName.value ?? excludeSpecial(user.value?.realName || user.value?.nickName) ?? '',
    set: (name) => void (typedName.value = excludeSpecial(name)),
  })
  const phone = computed({
    get: () => typedPhone.value ?? user.value?.mobile ?? '',
    set: (number) => void (typedPhone.value = number),
  })

  async function load() {
    user.value = storedUser()
    const isAlreadyLoaded = !userCentre.loadState
    if (isAlreadyLoaded || !(await userCentre.load())) return
    updateUser({ mobile: userCentre.data?.mobile })
    user.value = storedUser()
  }

  return reactive({
    realName,
    phone,
    /** Name on the buyer's ID card, for overseas orders. */
    hwgName: '',
    /** Number of the ID card. */
    cardNo: '',
    /** Message to the seller. */
    note: '',
    load,
  })
}
