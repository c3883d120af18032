import { ref } from 'vue'
import { isLogins } from '@/kit/signIn'
import { askProgramCode, type CodeRoute, type ProgramCodeScene } from '@/utils/programCodes'
import { sharedStore } from '@/utils/share'

/** The share sheet of a page about goods, with the program code for its poster. The code leads to the user's store. */
export function useShareSheet(route: CodeRoute, scene: () => ProgramCodeScene, store = sharedStore) {
  const hideShare = ref(true)
  const codeUrl = ref<string>()

  async function showShare() {
    if (!isLogins(true)) return
    hideShare.value = false
    const code = await askProgramCode(route, { ...scene(), ...store() })
    if (code.ok) codeUrl.value = code.data
  }

  return { hideShare, codeUrl, showShare }
}
