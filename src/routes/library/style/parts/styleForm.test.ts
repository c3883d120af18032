import { expect, test } from 'vitest'
import { fillStyleForm, type StyleForm } from './styleForm'

const genre = { id: 1, dictName: '爵士', dictValue: 'j', remark: 'Jazz', isRecommend: 1 as const }
const style = { id: 12, dictName: '冷爵士', parentId: 1 }

test('with `storesItems`, writes the dictionary items into the form', () => {
  const form: Partial<StyleForm> = {}
  fillStyleForm(form, true, genre, style)
  expect(form).toEqual({ musicType: genre, musicStyle: style })
})

test('without `storesItems`, writes the names into the form, and replaces the `fieldList` entries of an earlier selection', () => {
  const field = (fieldKey: string, fieldValue: string) => ({
    fieldKey,
    fieldType: 'text',
    type: 3,
    fieldName: `名称 ${fieldKey}`,
    fieldValue,
  })
  const form: Partial<StyleForm> = {
    fieldGroupType: ['music_type', 'music_style'].map((fieldKey) => ({
      fieldKey,
      fieldType: 'text',
      type: 3,
      fieldValue: `名称 ${fieldKey}`,
    })),
    fieldList: [field('music_style', '旧'), field('sex', '女')],
  }
  fillStyleForm(form, false, genre, style)
  expect(form).toMatchObject({ musicType: '爵士/Jazz', musicStyle: '冷爵士' })
  expect(form.fieldList).toEqual([
    field('sex', '女'),
    field('music_type', '{"dictValue":"j","dictName":"爵士","remark":"Jazz","id":1}'),
    field('music_style', '{"dictName":"冷爵士","id":12}'),
  ])
})
