import { config, mount } from '@vue/test-utils'
import type { Component } from 'vue'
import { pageInjectionKey, activePage } from '../../src/kit/pages'
import { openApp } from './app'

// Sheets emit their close event after the transition, so disable transitions.
config.global.stubs = { transition: false }

/**
 * Mounts a component by itself, while a page of the app is open. `content` is the content of its default slot. `events`
 * returns the names of the emitted events, and `payloads` the payloads of one of them.
 */
export async function showWidget(widget: Component, props: Record<string, unknown> = {}, content = '') {
  const page = await openApp('pages/about/about')
  const component = mount(widget, {
    props,
    slots: content ? { default: content } : {},
    global: { provide: { [pageInjectionKey as symbol]: activePage.value } },
  })
  await page.settled()
  return {
    ...page,
    events: () => Object.keys(component.emitted()),
    payloads: (event: string) => component.emitted(event)?.map(([value]) => value),
    /** Taps the first button of the component, e.g. the one that opens its sheet. */
    open: () => component.find('button').trigger('click'),
    /** Fills in the field with this label on the active page, where sheets are displayed. */
    fill: (label: string, text: string) => page.app.find(`.page:not(.covered) [aria-label="${label}"]`).setValue(text),
  }
}
