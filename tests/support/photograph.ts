import type { Page } from 'playwright-core'
import { upload_file } from '../../src/types/endpoints'
import { tap } from './buyer'

/**
 * Uploads a photo into the slot with this label, and waits until it has been stored and recognised. Each slot gets a
 * different file, because the stand-in server derives the recognised text from the content.
 */
export async function uploadPhoto(phone: Page, slot: string | RegExp, name = 'paper.png') {
  const chooser = phone.waitForEvent('filechooser')
  await tap(phone, slot)
  const isStored = phone.waitForResponse(`**${upload_file}`)
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: Buffer.from(String(slot)) })
  await isStored
  await phone.locator('.under-way, .toast.loading').first().waitFor({ state: 'hidden' })
}
