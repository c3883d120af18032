import { defineComponent, h, reactive, toRefs } from 'vue'
import { front, keepPage, openPage, type Query } from '../../src/kit/pages'
import { openApp } from './app'

const FORM = 'office/news/news'

/** A page that offers the fields of a form, for tests of the pages on which something is chosen for it. */
export async function openForm<Fields extends object>(values: Fields) {
  const form = reactive(values)
  keepPage(
    FORM,
    defineComponent((_, { expose }) => (expose(toRefs(form)), () => h('p', '表单'))),
  )
  const page = await openApp(FORM)
  return {
    ...page,
    form,
    isBack: () => front.value?.route === FORM,
    async open(path: string, query?: Query) {
      openPage(path, query)
      await page.drawn()
    },
    /** Taps the first row that says this, among other things. */
    choose: (words: string) => page.press(new RegExp(words)),
  }
}
