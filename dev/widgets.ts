/**
 * Every shared widget with its states, for whoever builds a form: http://localhost:5170/dev/widgets.html while `npm run
 * dev` runs. A widget joins by a file <Name>.demo.vue beside it. The built app has none of this.
 */
import { createApp, defineComponent, h, provide, shallowReactive, type Component } from 'vue'
import AppDialogs from '../src/kit/AppDialogs.vue'
import AppNotice from '../src/kit/AppNotice.vue'
import { currentPage, type Page } from '../src/kit/pages'
import '../src/styles/tokens.css'
import '../src/styles/parts.css'
import '../src/styles/pageParts.css'
import '../src/kit/PageHost.vue'

const demos = Object.entries(import.meta.glob<{ default: Component }>('../src/**/*.demo.vue', { eager: true }))

/** Widgets ask for the page in which they stand: this one stands in for it. */
const page: Page = shallowReactive({ key: 0, route: 'dev/widgets', query: {}, title: 'Widgets' })

const Widgets = defineComponent({
  setup() {
    provide(currentPage, page)
    const one = (path: string, demo: Component) =>
      h('section', { class: 'sec', key: path }, [
        h('h2', { class: 'head' }, path.replace(/.*\/(.+)\.demo\.vue/, '$1')),
        h(demo),
      ])
    return () =>
      h('div', { class: 'page', style: 'max-width: 480px; margin: 0 auto' }, [
        h(
          'div',
          { class: 'scroll-box', ref: (box) => void (page.box = box as HTMLElement) },
          demos.map(([path, { default: demo }]) => one(path, demo)),
        ),
        h(AppDialogs),
        h(AppNotice),
      ])
  },
})

createApp(Widgets).mount('#app')
