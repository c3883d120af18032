/** What a form gets when its genre and style are chosen here. */
import { bothNames } from '@/catalogue/entryTexts'
import type { DictEntry } from '@/types/catalogue'

/** A row of the form's template: `fieldValue` is the name of the field. */
interface TemplateField {
  fieldKey: string
  fieldType: string | number
  type: string | number
  fieldValue: string
}
/** A field as the form saves it. */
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

function filled(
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

/** Some forms keep the dictionary items themselves, others their names and the fields to save. */
export function fillForm(form: Partial<StyleForm>, keepsItems: boolean, genre: DictEntry, style: DictEntry) {
  if (keepsItems) {
    form.musicType = genre
    form.musicStyle = style
    return
  }
  form.musicType = bothNames(genre)
  form.musicStyle = bothNames(style)
  const { fieldList = [], fieldGroupType = [] } = form
  const others = fieldList.filter(({ fieldKey }) => fieldKey !== 'music_type' && fieldKey !== 'music_style')
  form.fieldList = [
    ...others,
    filled(fieldGroupType, 'music_type', genre),
    filled(fieldGroupType, 'music_style', style),
  ]
}
