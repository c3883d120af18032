import { expect, test } from 'vitest'
import { openForm } from '../../../../tests/support/form'
import { toast } from '@/kit/toasts'
import { goBack } from '@/kit/pages'
import type { ArtistForm, CreditForm } from '@/types/catalogueForms'
import { singer_list } from '@/types/endpoints'

const PICKER = 'library/artists/index'
const record = { id: 9, title: '旧唱片' }
const previousArtist = { id: 900, starName: '旧艺术家' }

/** Form with an artist, a record of this artist, and two lines of credits, of which the user edits the second one. */
const createForm = (): ArtistForm & CreditForm => ({
  starObjList: [previousArtist],
  recordObj: record,
  creditList: [{ value: '' }, { value: ['旧艺术家/900'] }],
  creditIndex: 1,
  isUpdateCredit: false,
})
const artistNamesOf = ({ starObjList }: ArtistForm) => starObjList.map(({ starName }) => starName)

/** Taps needed to reach a list of artists. The picker shows one immediately; its search page has to be opened. */
const tapsToArtists = { picker: [], searchPage: ['搜索艺术家名字'] }

test.each([
  [
    'if the form takes only one artist (`isRadio`), the new one replaces the previous one',
    { isRadio: 1 },
    ['沈沉舟', '林雾'],
    { names: ['林雾'], recordObj: undefined },
  ],
  [
    'adding an artist clears the record of the previous ones',
    {},
    ['林雾'],
    { names: ['旧艺术家', '林雾'], recordObj: undefined },
  ],
  [
    'selecting and deselecting an artist keeps the record',
    {},
    ['林雾', '林雾'],
    { names: ['旧艺术家'], recordObj: record },
  ],
])('the picker and its search page update the form: %s', async (_, query, tappedArtists, { names, recordObj }) => {
  for (const firstTaps of Object.values(tapsToArtists)) {
    const page = await openForm(createForm())
    await page.openPicker(PICKER, query)
    for (const rowText of [...firstTaps, ...tappedArtists]) await page.tapRow(rowText)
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
  ['the picker', tapsToArtists.picker],
  ['its search page', tapsToArtists.searchPage],
])("%s replaces the artists in one line of the form's credits, but not `starObjList`", async (_, firstTaps) => {
  const page = await openForm(createForm())
  await page.openPicker(PICKER, { isCredit: 1 })
  for (const rowText of [...firstTaps, '林雾', '沈沉舟']) await page.tapRow(rowText)
  await page.press('确认选择')
  const creditedArtists = [expect.stringMatching(/^林雾\/\d+$/), expect.stringMatching(/^沈沉舟\/\d+$/)]
  expect([page.isFormActive(), page.form]).toEqual([
    true,
    { ...createForm(), creditList: [{ value: '' }, { value: creditedArtists }], isUpdateCredit: true },
  ])
})

test('allows at most three artists, including those in the form and in other language tabs', async () => {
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

test('keeps the artists selected on the search page when the user goes back to the picker', async () => {
  const page = await openForm(createForm())
  await page.openPicker(PICKER)
  await page.tapRow('搜索艺术家名字')
  await page.tapRow('林雾')
  goBack()
  await page.rendered()
  await page.press('确认选择')
  expect(artistNamesOf(page.form)).toEqual(['旧艺术家', '林雾'])
})

test('deselects an artist on the second tap, and removes all artists from the form with "不想选了"', async () => {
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
