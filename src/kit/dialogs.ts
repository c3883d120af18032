/**
 * Confirmation dialogs, alerts, action sheets and the picture viewer. Each dialog or sheet belongs to the page that was
 * active when it opened, and is cancelled when that page closes.
 */
import { shallowReactive, watch } from 'vue'
import { withReleaseCheck } from './appFiles'
import { addLayer } from './layers'
import { NETWORK_ERROR, msg } from './toasts'
import { activePage, mountedPages, type Page } from './pages'

export interface DialogOptions {
  title?: string
  content?: string
  showCancel?: boolean
  cancelText?: string
  confirmText?: string
}
export interface OpenDialog extends DialogOptions {
  readonly key: number
  readonly page?: Page
  /** Options of an action sheet; absent for dialogs with buttons. */
  choices?: string[]
  /** Closes the dialog with the user's answer. */
  answer: (answer: Answer) => void
}
/** Whether the user has confirmed, or the index of the option chosen in an action sheet. */
type Answer = boolean | number

/** Open dialogs, the topmost last. Rendered by AppDialogs.vue. */
export const dialogs = shallowReactive<OpenDialog[]>([])
watch(mountedPages, (pages) => {
  const orphanedDialogs = dialogs.filter(({ page }) => page && !pages.includes(page))
  for (const dialog of orphanedDialogs) dialog.answer(false)
})

let lastKey = 0
function openDialog(options: DialogOptions & { choices?: string[] }): Promise<Answer> {
  return new Promise((resolve) => {
    const dialog: OpenDialog = {
      ...options,
      key: ++lastKey,
      page: activePage.value,
      answer(answer) {
        const index = dialogs.indexOf(dialog)
        if (index >= 0) dialogs.splice(index, 1)
        removeLayer()
        resolve(answer)
      },
    }
    const removeLayer = addLayer(() => dialog.answer(false))
    dialogs.push(dialog)
  })
}

/** Shows a confirmation dialog and resolves to true if the user confirms. The title defaults to "提示"; '' shows none. */
export const showConfirm = async (options: DialogOptions) => (await openDialog({ title: '提示', ...options })) === true

export async function showAlert(content: string, confirmText?: string) {
  await showConfirm({ content, confirmText, showCancel: false })
}

/** Shows an action sheet and resolves to the index of the chosen option, or to undefined if the user cancels. */
export async function showActionSheet(title: string, choices: string[]): Promise<number | undefined> {
  const answer = await openDialog({ title, choices })
  return typeof answer === 'number' ? answer : undefined
}

/** The picture viewer closes as soon as another page becomes active. */
export async function viewPictures(urls: string[], startIndex = 0) {
  const page = activePage.value
  const pictureViewer = await withReleaseCheck(import('./pictureViewer')).catch(() => void msg(NETWORK_ERROR))
  if (!pictureViewer || activePage.value !== page) return
  const closeViewer = pictureViewer.showPictures(urls, startIndex, () => {
    removeLayer()
    stopWatchingPage()
  })
  const removeLayer = addLayer(closeViewer)
  const stopWatchingPage = watch(activePage, closeViewer)
}
