import { formatBothNames } from '@/catalogue/entryTexts'
import type { DictEntry } from '@/types/catalogue'

/** Field of the form's template; `fieldValue` contains the field's name. */
interface TemplateField {
  fieldKey: string
  fieldType: string | number
  type: string | number
  fieldValue: string
}
/** Field in the format in which the form saves it. */
interface FilledField {
  fieldKey: string
  fieldType?: string | number
  type?: string | number
  fieldName?: string
  fieldValue: string
}

export interface StyleForm {
  musicType: DictEntry | string
  musicStyle: DictEntry | string
  fieldList: FilledField[]
  fieldGroupType: TemplateField[]
}

function createField(
  template: TemplateField[],
  fieldKey: string,
  { dictValue, dictName, remark, id }: DictEntry,
): FilledField {
  const templateField = template.find((it) => it.fieldKey === fieldKey)
  return {
    fieldType: templateField?.fieldType,
    type: templateField?.type,
    fieldName: templateField?.fieldValue,
    fieldKey,
    fieldValue: JSON.stringify({ dictValue, dictName, remark, id }),
  }
}

/** Writes the dictionary items of the selected genre and style into the form. */
export function fillInItems(form: Partial<StyleForm>, genre: DictEntry, style: DictEntry) {
  form.musicType = genre
  form.musicStyle = style
}

/** Writes the names of the selected genre and style into the form, and the fields to save into its `fieldList`. */
export function fillInNames(form: Partial<StyleForm>, genre: DictEntry, style: DictEntry) {
  form.musicType = formatBothNames(genre)
  form.musicStyle = formatBothNames(style)
  const { fieldList = [], fieldGroupType = [] } = form
  const otherFields = fieldList.filter(({ fieldKey }) => fieldKey !== 'music_type' && fieldKey !== 'music_style')
  form.fieldList = [
    ...otherFields,
    createField(fieldGroupType, 'music_type', genre),
    createField(fieldGroupType, 'music_style', style),
  ]
}
