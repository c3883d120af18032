/**
 * Demo page of the shared components. Run `npm run dev` and open http://localhost:5170/dev/widgets.html, for a single
 * component with `?only=UlvoEdit`. To add a component, create <Name>.demo.vue next to it. Not part of the built app.
 */
import { createApp, defineComponent, h, provide, shallowReactive, type Component } from 'vue'
import AppDialogs from '../src/kit/AppDialogs.vue'
import AppNotice from '../src/kit/AppToast.vue'
import { pageInjectionKey, type Page } from '../src/kit/pages'
import '../src/styles/tokens.css'
import '../src/styles/parts.css'
import '../src/styles/pageParts.css'
import '../src/kit/PageHost.vue'

const only = new URLSearchParams(location.search).get('only')
const nameOf = (path: string) => path.replace(/.*\/(.+)\.demo\.vue/, '$1')
const files = Object.entries(import.meta.glob<{ default: Component }>('../src/**/*.demo.vue'))
const demos = await Promise.all(
  files
    .filter(([path]) => !only || nameOf(path) === only)
    .map(async ([path, load]) => [nameOf(path), (await load()).default] as const),
)

/** Placeholder for the page that contains a component: `usePage` fails without one. */
const page: Page = shallowReactive({ key: 0, route: 'dev/widgets', query: {}, title: 'Widgets' })

const Widgets = defineComponent({
  setup() {
    provide(pageInjectionKey, page)
    const one = (name: string, demo: Component) =>
      h('section', { class: 'sec', key: name }, [h('h2', { class: 'head' }, name), h(demo)])
    return () =>
      h('div', { class: 'page', style: 'max-width: 480px; margin: 0 auto' }, [
        h(
          'div',
          { class: 'scroll-box', ref: (box) => void (page.scrollContainer = box as HTMLElement) },
          demos.map(([name, demo]) => one(name, demo)),
        ),
        h(AppDialogs),
        h(AppNotice),
      ])
  },
})

createApp(Widgets).mount('#app')
