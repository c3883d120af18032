import { onLost } from './appFiles'
import { ask } from './dialogs'
import { toastGone } from './notices'
import { phone } from './phone/services'
import { clearStorage, setStorage } from './storage'

/** Launch scenes of the messaging platform's video channels; the shop treats their visitors differently. */
const VIDEO_SCENES = [1195, 1193, 1191, 1184, 1177, 1176, 1175, 1201, 1216, 10001]

/** Runs once, before the first page opens. It sends no request. */
export function onLaunch() {
  const scene = Number(phone.launchScene())
  setStorage('scene', scene)
  setStorage('isVideoScene', VIDEO_SCENES.includes(scene))
  InitUpdateManager()
  onLost(() => phone.checkRelease())
  void phone.pushClientId().then((id) => setStorage('pushCid', id))
}

/** Offers a ready update. It starts from an empty device, as stored records may no longer fit the new version. */
export function InitUpdateManager() {
  phone.onUpdateReady(async (apply) => {
    // The new release may have taken the question itself away.
    if (!(await import('./AppDialogs.vue').catch(() => undefined))) return apply()
    await toastGone()
    if (!(await ask({ title: '更新提示', content: '新版本已经准备好，是否重启应用？' }))) return
    clearStorage()
    apply()
  })
}
