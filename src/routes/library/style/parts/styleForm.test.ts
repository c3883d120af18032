import { expect, test } from 'vitest'
import { fillInItems, fillInNames, type StyleForm } from './styleForm'

const genre = { id: 1, dictName: '爵士', dictValue: 'j', remark: 'Jazz', isRecommend: 1 as const }
const style = { id: 12, dictName: '冷爵士', parentId: 1 }

test('`fillInItems` writes the dictionary items of the genre and style into the form', () => {
  const form: Partial<StyleForm> = {}
  fillInItems(form, genre, style)
  expect(form).toEqual({ musicType: genre, musicStyle: style })
})

test('`fillInNames` writes the names of the genre and style into the form, and replaces their fields in `fieldList`', () => {
  /** Copied from the form's template into each field. */
  const inputType = { fieldType: 'text', type: 3 }
  const field = (fieldKey: string, fieldValue: string) => ({
    fieldKey,
    ...inputType,
    fieldName: `名称 ${fieldKey}`,
    fieldValue,
  })
  const form: Partial<StyleForm> = {
    fieldGroupType: ['music_type', 'music_style'].map((fieldKey) => ({
      fieldKey,
      ...inputType,
      fieldValue: `名称 ${fieldKey}`,
    })),
    fieldList: [field('music_style', '旧'), field('sex', '女')],
  }
  fillInNames(form, genre, style)
  expect(form).toMatchObject({ musicType: '爵士/Jazz', musicStyle: '冷爵士' })
  expect(form.fieldList).toEqual([
    field('sex', '女'),
    field('music_type', '{"dictValue":"j","dictName":"爵士","remark":"Jazz","id":1}'),
    field('music_style', '{"dictName":"冷爵士","id":12}'),
  ])
})
