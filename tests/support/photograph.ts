import type { Page } from 'playwright-core'
import { tap } from './buyer'

/** Puts a photo into the slot with these words. Each slot gets a photo of its own, from which something else is read. */
export async function photograph(phone: Page, slot: string | RegExp, name = 'paper.png') {
  const chooser = phone.waitForEvent('filechooser')
  await tap(phone, slot)
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: Buffer.from(String(slot)) })
}
