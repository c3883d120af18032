/** Questions and alerts. They belong to the page in front and close with it, as cancelled. */
import { shallowReactive, watch } from 'vue'
import { needed } from './appFiles'
import { addLayer } from './layers'
import { BAD_LINE, msg } from './notices'
import { front, pages, type Page } from './pages'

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
  /** With choices it is a sheet from below, and the answer is the position of the chosen one. */
  choices?: string[]
  answer: (choice: number | boolean) => void
}

/** App.vue draws them, the last one on top. */
export const dialogs = shallowReactive<OpenDialog[]>([])
watch(pages, (left) => {
  for (const dialog of dialogs.slice()) if (dialog.page && !left.includes(dialog.page)) dialog.answer(false)
})

let keys = 0
function open(options: DialogOptions & { choices?: string[] }): Promise<number | boolean> {
  return new Promise((resolve) => {
    const dialog: OpenDialog = {
      ...options,
      key: ++keys,
      page: front.value,
      answer(choice) {
        const at = dialogs.indexOf(dialog)
        if (at >= 0) dialogs.splice(at, 1)
        takeOff()
        resolve(choice)
      },
    }
    const takeOff = addLayer(() => dialog.answer(false))
    dialogs.push(dialog)
  })
}

/** Asks and tells whether the user confirmed. Its title is "提示", unless the question brings another one, or ''. */
export const ask = async (options: DialogOptions) => (await open({ title: '提示', ...options })) === true

/** Says something that the user closes by its only button. */
export async function inform(content: string, confirmText?: string) {
  await ask({ content, confirmText, showCancel: false })
}

/** Lets the user choose one of a few; the position of the choice, or nothing. */
export async function chooseOne(title: string, choices: string[]): Promise<number | undefined> {
  const choice = await open({ title, choices })
  return typeof choice === 'number' ? choice : undefined
}

/** Shows pictures full size, starting at one of them. They close with their page. */
export async function viewPictures(images: string[], startPosition = 0) {
  const page = front.value
  const viewer = await needed(import('./pictureViewer')).catch(() => void msg(BAD_LINE))
  if (!viewer || front.value !== page) return
  const close = viewer.showPictures(images, startPosition, () => (takeOff(), stop()))
  const takeOff = addLayer(close)
  const stop = watch(front, close)
}
