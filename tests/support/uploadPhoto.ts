import type { Page } from 'playwright-core'
import { upload_file } from '../../src/types/endpoints'
import { tap } from './buyer'

/**
 * Uploads a photo of a document to the form field with this label, and waits until the server has stored it and read
 * its text. Every field gets a different file, because the stand-in server derives the text from the file's content. It
 * recognises no text in files whose name starts with `unreadable`.
 */
export async function uploadPhoto(phone: Page, label: string | RegExp, fileName = 'document.png') {
  const chooser = phone.waitForEvent('filechooser')
  await tap(phone, label)
  const uploadResponse = phone.waitForResponse(`**${upload_file}`)
  await (await chooser).setFiles({ name: fileName, mimeType: 'image/png', buffer: Buffer.from(String(label)) })
  await uploadResponse
  await phone.locator('.under-way, .toast.loading').first().waitFor({ state: 'hidden' })
}
