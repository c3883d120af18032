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
  const field = template.find((it) => it.fieldKey === fieldKey)
  return {
    fieldType: field?.fieldType,
    type: field?.type,
    fieldName: field?.fieldValue,
    fieldKey,
    fieldValue: JSON.stringify({ dictValue, dictName, remark, id }),
  }
}

/**
 * Writes the selected genre and style into the form. With `storesItems`, the form receives the dictionary items;
 * otherwise it receives their names, and `fieldList` the fields to save.
 */
export function fillStyleForm(form: Partial<StyleForm>, storesItems: boolean, genre: DictEntry, style: DictEntry) {
  if (storesItems) {
    form.musicType = genre
    form.musicStyle = style
    return
  }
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
