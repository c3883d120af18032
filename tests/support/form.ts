import { defineComponent, h, reactive, toRefs } from 'vue'
import { activePage, registerPage, openPage, type Query } from '../../src/kit/pages'
import { openApp } from './app'

/** Route at which the form is opened instead of the regular page. */
const FORM_ROUTE = 'office/news/news'

/** Opens a page that exposes these form fields, to test picker pages, which write the user's selection to them. */
export async function openForm<Fields extends object>(values: Fields) {
  const form = reactive(values)
  const FormPage = defineComponent((_, { expose }) => {
    expose(toRefs(form))
    return () => h('p', '表单')
  })
  registerPage(FORM_ROUTE, FormPage)
  const page = await openApp(FORM_ROUTE)
  return {
    ...page,
    form,
    isFormActive: () => activePage.value?.route === FORM_ROUTE,
    async openPicker(path: string, query?: Query) {
      openPage(path, query)
      await page.rendered()
    },
    /** Taps the first row of the picker that contains the text. */
    tapRow: (text: string) => page.press(new RegExp(text)),
  }
}
