import { onLoadFailure } from './appFiles'
import { showConfirm } from './dialogs'
import { waitForToastToClose } from './toasts'
import { phone } from './phone/services'
import { clearStorage, setStorage } from './storage'

/**
 * Numbers by which WeChat reports that the user has opened the app from a video channel. Products can't be shared to a
 * chat then.
 */
const VIDEO_SCENES = [1195, 1193, 1191, 1184, 1177, 1176, 1175, 1201, 1216, 10001]

export function onLaunch() {
  const scene = Number(phone.launchScene())
  setStorage('scene', scene)
  setStorage('isVideoScene', VIDEO_SCENES.includes(scene))
  InitUpdateManager()
  onLoadFailure(() => phone.checkRelease())
  void phone.pushClientId().then((id) => setStorage('pushCid', id))
}

/**
 * Offers to restart the app when an update is ready. Clears the storage if the user accepts, as stored data may not fit
 * the new version.
 */
export function InitUpdateManager() {
  phone.onUpdateReady(async (restart) => {
    // Restarts without confirmation if the new release has already removed the file with the dialogs.
    const canShowDialogs = await import('./AppDialogs.vue').catch(() => undefined)
    if (!canShowDialogs) return restart()
    await waitForToastToClose()
    if (!(await showConfirm({ title: '更新提示', content: '新版本已经准备好，是否重启应用？' }))) return
    clearStorage()
    restart()
  })
}
