import { config, mount } from '@vue/test-utils'
import type { Component } from 'vue'
import { pageInjectionKey, activePage } from '../../src/kit/pages'
import { openApp } from './app'

// Sheets emit their close event after the transition, so disable transitions.
config.global.stubs = { transition: false }

/**
 * Mounts a shared component on a page of the app. `events` returns the names of the emitted events, `values` their
 * payloads.
 */
export async function showWidget(widget: Component, props: Record<string, unknown> = {}, content = '') {
  const opened = await openApp('pages/about/about')
  const mounted = mount(widget, {
    props,
    slots: content ? { default: content } : {},
    global: { provide: { [pageInjectionKey as symbol]: activePage.value } },
  })
  await opened.settled()
  return {
    ...opened,
    events: () => Object.keys(mounted.emitted()),
    values: (event: string) => mounted.emitted(event)?.map(([value]) => value),
    /** Taps the component's button on the page. */
    open: () => mounted.find('button').trigger('click'),
    write: (label: string, text: string) =>
      opened.app.find(`.page:not(.covered) [aria-label="${label}"]`).setValue(text),
  }
}
