import { config, mount } from '@vue/test-utils'
import type { Component } from 'vue'
import { currentPage, front } from '../../src/kit/pages'
import { openApp } from './app'

// Sheets tell their page that they are gone when they have slid away.
config.global.stubs = { transition: false }

/** A shared widget on a page of the app, with hands to use it; `events` are those that it has raised, `values` what they carried. */
export async function showWidget(widget: Component, props: Record<string, unknown> = {}, content = '') {
  const opened = await openApp('pages/about/about')
  const mounted = mount(widget, {
    props,
    slots: content ? { default: content } : {},
    global: { provide: { [currentPage as symbol]: front.value } },
  })
  await opened.settled()
  return {
    ...opened,
    events: () => Object.keys(mounted.emitted()),
    values: (event: string) => mounted.emitted(event)?.map(([value]) => value),
    /** Taps what the widget shows in its place on the page. */
    open: () => mounted.find('button').trigger('click'),
    write: (label: string, text: string) =>
      opened.app.find(`.page:not(.covered) [aria-label="${label}"]`).setValue(text),
  }
}
