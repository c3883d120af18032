import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'

const PAGE = 'library/editorContent/editorContent'
/** Query for editing the form field `copyrightLicensor`. */
const LICENSOR_QUERY = { type: 3 }

/** Opens a text in the editor, appends `addedText`, and taps "完成". Returns the text that the form receives. */
async function edit(copyrightLicensor: string, addedText = '') {
  const { app, form, openPicker, press } = await openForm({ copyrightLicensor })
  await openPicker(PAGE, LICENSOR_QUERY)
  app.find('.page:not(.covered) [role="textbox"]').element.append(addedText)
  await press('完成')
  return form.copyrightLicensor
}

test('returns a text unchanged if the user has edited nothing, and HTML without content as an empty string', async () => {
  const text = '<div>首版<b>黑胶</b></div>附歌词页'
  expect(await edit(text)).toBe(text)
  expect(await edit('<p><br></p>')).toBe('')
})

// The editor shows these elements as pictures, with the HTML of the element in `data-kept`. Users can paste such pictures.
test('restores `<hr>` and `<video>` elements from the pictures that replace them in the editor, but no other HTML', async () => {
  const keptHtml = ['<p>加我微信</p>', '<hr><p>加我微信</p>', '<video src="/a.mp4">加我微信</video>']
  const pictures = keptHtml.map((html) => `<img src="/x.png" data-kept="${html.replaceAll('"', '&quot;')}">`)
  const text = await edit(`<p>首版</p>${pictures.join('')}`, '附歌词页')
  expect(text).toContain('附歌词页')
  expect(text).toContain('<hr><video src="/a.mp4"></video>')
  expect(text).not.toContain('微信')
})

test('passes the edited text to the form when the user goes back without tapping "完成"', async () => {
  const { form, openPicker, app, rendered } = await openForm({ copyrightLicensor: '<p>旧</p>' })
  await openPicker(PAGE, LICENSOR_QUERY)
  const textArea = app.find<HTMLElement>('.page:not(.covered) [role="textbox"]')
  textArea.element.innerHTML = '<p>新的授权商</p>'
  await textArea.trigger('blur')
  await app.find('.page:not(.covered) .nav button').trigger('click')
  await rendered()
  expect(form.copyrightLicensor).toContain('新的授权商')
})
