import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'

/** Opens a text in the editor, appends `more`, and taps "完成". */
async function edit(copyrightLicensor: string, more = '') {
  const { app, form, openPicker, press } = await openForm({ copyrightLicensor })
  await openPicker('library/editorContent/editorContent', { type: 3 })
  app.find('.page:not(.covered) [role="textbox"]').element.append(more)
  await press('完成')
  return form.copyrightLicensor
}

test('returns unedited text unchanged, and blank markup as an empty string', async () => {
  const text = '<div>首版<b>黑胶</b></div>附歌词页'
  expect(await edit(text)).toBe(text)
  expect(await edit('<p><br></p>')).toBe('')
})

test('restores `<hr>` and `<video>` elements from pasted placeholder pictures, without any text hidden in them', async () => {
  const claims = ['<p>加我微信</p>', '<hr><p>加我微信</p>', '<video src="/a.mp4">加我微信</video>']
  const pictures = claims.map((claim) => `<img src="/x.png" data-kept="${claim.replaceAll('"', '&quot;')}">`)
  const text = await edit(`<p>首版</p>${pictures.join('')}`, '附歌词页')
  expect(text).toContain('附歌词页')
  expect(text).toContain('<hr><video src="/a.mp4"></video>')
  expect(text).not.toContain('微信')
})
