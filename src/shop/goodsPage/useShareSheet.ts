import { ref } from 'vue'
import { isLogins } from '@/kit/signIn'
import { makeProgramCode, type CodeRoute, type ProgramCodeScene } from '@/utils/programCodes'
import { sharedStore } from '@/utils/share'

/** The share sheet of a page about goods, with the program code for its poster. */
export function useShareSheet(route: CodeRoute, scene: () => ProgramCodeScene) {
  const hideShare = ref(true)
  const codeUrl = ref<string>()

  function showShare() {
    if (!isLogins(true)) return
    hideShare.value = false
    makeProgramCode(route, { ...scene(), ...sharedStore() }, (address) => (codeUrl.value = address))
  }

  return { hideShare, codeUrl, showShare }
}
