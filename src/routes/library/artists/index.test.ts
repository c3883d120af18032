import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import { toast } from '@/kit/toasts'
import { goBack } from '@/kit/pages'
import type { ArtistForm, CreditForm } from '@/types/catalogueForms'
import { singer_list } from '@/types/endpoints'

const PICKER = 'library/artists/index'
const record = { id: 9, title: '旧唱片' }
const previousArtist = { id: 900, starName: '旧艺术家' }

const createForm = (): ArtistForm & CreditForm => ({
  starObjList: [previousArtist],
  recordObj: record,
  creditList: [{ value: '' }, { value: ['旧艺术家/900'] }],
  creditIndex: 1,
  isUpdateCredit: false,
})
const artistNamesOf = ({ starObjList }: ArtistForm) => starObjList.map(({ starName }) => starName)

test.each([
  [
    'a single choice replaces the previous artist',
    { isRadio: 1 },
    ['沈沉舟', '林雾'],
    { names: ['林雾'], recordObj: undefined },
  ],
  ['adding an artist clears the record', {}, ['林雾'], { names: ['旧艺术家', '林雾'], recordObj: undefined }],
  ['an unchanged selection keeps the record', {}, ['林雾', '林雾'], { names: ['旧艺术家'], recordObj: record }],
])('the picker and its search update the form: %s', async (_, query, taps, { names, recordObj }) => {
  for (const searchTaps of [[], ['搜索艺术家名字']]) {
    const page = await openForm(createForm())
    await page.openPicker(PICKER, query)
    for (const words of [...searchTaps, ...taps]) await page.tapRow(words)
    expect(page.isFormActive()).toBe(false)
    await page.press('确认选择')
    expect(page.isFormActive()).toBe(true)
    expect(page.form).toMatchObject({
      ...createForm(),
      starObjList: names.map((starName) => ({ starName })),
      recordObj,
    })
  }
})

test.each([
  ['the picker', []],
  ['its search', ['搜索艺术家名字']],
])("%s replaces the artists in one line of the form's credits, and leaves `starObjList` unchanged", async (_, way) => {
  const page = await openForm(createForm())
  await page.openPicker(PICKER, { isCredit: 1 })
  for (const words of [...way, '林雾', '沈沉舟']) await page.tapRow(words)
  await page.press('确认选择')
  const value = [expect.stringMatching(/^林雾\/\d+$/), expect.stringMatching(/^沈沉舟\/\d+$/)]
  expect([page.isFormActive(), page.form]).toEqual([
    true,
    { ...createForm(), creditList: [{ value: '' }, { value }], isUpdateCredit: true },
  ])
})

test('allows three artists at most, counted across all language tabs', async () => {
  const page = await openForm(createForm())
  await page.openPicker(PICKER)
  await page.tapRow('林雾')
  await page.press('英语')
  expect(JSON.parse(page.requestsTo(singer_list).at(-1)!.fields.selectTypeList!)).toEqual([
    { type: 'languages', value: expect.any(Number), isLike: 1 },
  ])
  await page.tapRow('Ada Merrow')
  await page.tapRow('The Lantern Clerks')
  expect(toast.value?.message).toBe('最多只能选择3个')
  await page.tapRow('Ada Merrow')
  await page.tapRow('The Lantern Clerks')
  await page.press('确认选择')
  expect(artistNamesOf(page.form)).toEqual(['旧艺术家', '林雾', 'The Lantern Clerks'])
})

test('keeps the artists selected in the search after going back to the picker', async () => {
  const page = await openForm(createForm())
  await page.openPicker(PICKER)
  await page.tapRow('搜索艺术家名字')
  await page.tapRow('林雾')
  goBack()
  await page.rendered()
  await page.press('确认选择')
  expect(artistNamesOf(page.form)).toEqual(['旧艺术家', '林雾'])
})

test('deselects an artist on the second tap, and clears the form\'s artists with "不想选了"', async () => {
  const page = await openForm({ ...createForm(), starObjList: [] as ArtistForm['starObjList'] })
  await page.openPicker(PICKER, { isRadio: 1 })
  await page.tapRow('林雾')
  await page.tapRow('林雾')
  await page.press('确认选择')
  expect(toast.value?.message).toBe('请选择艺术家')
  page.form.starObjList = [previousArtist]
  await page.press('不想选了')
  expect([page.isFormActive(), page.form.starObjList, page.form.recordObj]).toEqual([true, [], record])
})
