import { defineComponent, h, reactive, toRefs } from 'vue'
import { activePage, registerPage, openPage, type Query } from '../../src/kit/pages'
import { openApp } from './app'

const FORM = 'office/news/news'

/** Opens a page that exposes form fields, for testing the pickers that write to them. */
export async function openForm<Fields extends object>(values: Fields) {
  const form = reactive(values)
  registerPage(
    FORM,
    defineComponent((_, { expose }) => (expose(toRefs(form)), () => h('p', '表单'))),
  )
  const page = await openApp(FORM)
  return {
    ...page,
    form,
    isFormActive: () => activePage.value?.route === FORM,
    async openPicker(path: string, query?: Query) {
      openPage(path, query)
      await page.rendered()
    },
    /** Taps the first row that contains the text. */
    tapRow: (text: string) => page.press(new RegExp(text)),
  }
}
