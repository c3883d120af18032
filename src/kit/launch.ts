import { onLoadFailure } from './appFiles'
import { showConfirm } from './dialogs'
import { waitForToastToClose } from './toasts'
import { phone } from './phone/services'
import { clearStorage, setStorage } from './storage'

/** Launch scene numbers of the messaging platform's video channels. The shop treats visitors from there differently. */
const VIDEO_SCENES = [1195, 1193, 1191, 1184, 1177, 1176, 1175, 1201, 1216, 10001]

/** Runs once, before the first page opens. Sends no requests. */
export function onLaunch() {
  const scene = Number(phone.launchScene())
  setStorage('scene', scene)
  setStorage('isVideoScene', VIDEO_SCENES.includes(scene))
  InitUpdateManager()
  onLoadFailure(() => phone.checkRelease())
  void phone.pushClientId().then((id) => setStorage('pushCid', id))
}

/**
 * Offers to restart the app when an update is ready. The restart clears the storage, as stored data may not fit the new
 * version.
 */
export function InitUpdateManager() {
  phone.onUpdateReady(async (apply) => {
    // The new release may have removed the file that contains the dialogs: then the app restarts without asking.
    if (!(await import('./AppDialogs.vue').catch(() => undefined))) return apply()
    await waitForToastToClose()
    if (!(await showConfirm({ title: '更新提示', content: '新版本已经准备好，是否重启应用？' }))) return
    clearStorage()
    apply()
  })
}
