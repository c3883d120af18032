import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'

/** Opens a text in the editor, writes something behind it, or nothing, and taps "完成". */
async function edit(copyrightLicensor: string, more = '') {
  const { app, form, open, press } = await openForm({ copyrightLicensor })
  await open('library/editorContent/editorContent', { type: 3 })
  app.find('.page:not(.covered) [role="textbox"]').element.append(more)
  await press('完成')
  return form.copyrightLicensor
}

test('a text that was only looked at goes back as it came', async () => {
  const text = '<div>首版<b>黑胶</b></div>附歌词页'
  expect(await edit(text)).toBe(text)
  expect(await edit('<p><br></p>')).toBe('')
})

test('a pasted picture stands for a line or a video, not for words that nobody has seen', async () => {
  const claims = ['<p>加我微信</p>', '<hr><p>加我微信</p>', '<video src="/a.mp4">加我微信</video>']
  const pictures = claims.map((claim) => `<img src="/x.png" data-kept="${claim.replaceAll('"', '&quot;')}">`)
  const text = await edit(`<p>首版</p>${pictures.join('')}`, '附歌词页')
  expect(text).toContain('附歌词页')
  expect(text).toContain('<hr><video src="/a.mp4"></video>')
  expect(text).not.toContain('微信')
})
