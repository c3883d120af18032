import type { ArtistField, ArtistFieldRow, RecordField } from '../../src/types/catalogue'
import type { CmsContentField } from '../../src/types/contributions'

/** Where the operator got an entry's data from. The app's forms don't know this field but must preserve it. */
const SOURCE_FIELD = 'data_source'

export const exampleDataSource = { [SOURCE_FIELD]: '唱片封套与厂牌目录' }

const albumFields: RecordField[] = [
  'chineseName',
  'englishName',
  'record_category',
  'languages',
  'music_type',
  'music_style',
  'Issue_date',
  'region',
  'release_labels',
  'year',
  'credits',
  'song_List',
]
const versionFields: RecordField[] = [
  'chineseName',
  'englishName',
  'officially_issued',
  'Issuing_country',
  'Issue_date',
  'version_information',
  'copyright_licensor',
  'publisher',
  'manufacturer',
  'album_properties',
  'record_library_label',
  'record_quantity',
  'record_color',
  'record_size',
  'record_speed',
  'record_weight',
  'package_weight',
  'channels',
  'catalog_code',
  'ISBN_code',
  'manufacturing_code',
  'song_List',
]
const artistFieldLabels: Record<ArtistField | typeof SOURCE_FIELD, string> = {
  artist_chinese_name: '艺人简体中文名',
  artist_english_name: '艺人英文名',
  other_translated_names: '昵称或其他语种译名',
  artist_real_name: '艺人法定名称或本名',
  languages: '艺人演唱语种',
  music_type: '音乐类型',
  music_style: '音乐风格',
  sex: '艺人性别',
  nationality: '国籍',
  region: '活动国家，地区',
  official_website: '官方网站',
  social_media: '社交媒体',
  associated_information: '关联团体或其他艺名',
  [SOURCE_FIELD]: '资料来源',
}

const ARTIST_GROUP_ID = 11
export const artistFieldGroup = { id: ARTIST_GROUP_ID }

const createTemplate = (groupId: number, fields: string[]): CmsContentField[] =>
  fields.map((fieldKey, index) => ({ groupId, fieldKey, fieldValue: '', fieldType: 'text', type: index + 1 }))

export const formTemplates = {
  album: createTemplate(12, [...albumFields, SOURCE_FIELD]),
  version: createTemplate(13, [...versionFields, SOURCE_FIELD]),
}
/** Unlike in the other templates, `fieldValue` is the label of the field. */
export const artistTemplate = createTemplate(ARTIST_GROUP_ID, Object.keys(artistFieldLabels)).map((row) => ({
  ...row,
  fieldValue: artistFieldLabels[row.fieldKey as keyof typeof artistFieldLabels],
}))

/** Returns all stored fields of an artist for the artist form, which also sends back those that it doesn't show. */
export const toArtistFieldRows = (fieldMap: Partial<Record<string, string>>): ArtistFieldRow[] =>
  artistTemplate.flatMap(({ fieldKey, fieldValue: fieldName, fieldType = '', type = '' }) => {
    const fieldValue = fieldMap[fieldKey]
    return fieldValue === undefined ? [] : [{ fieldKey, fieldName, fieldValue, fieldType, type }]
  })

/** Returns the submitted values by `fieldKey`. Converts lists to JSON text, and skips fields without a value. */
export const toFieldMap = (
  submittedFields: Pick<CmsContentField, 'fieldKey' | 'fieldValue'>[] = [],
): Record<string, string> =>
  Object.fromEntries(
    submittedFields.flatMap(({ fieldKey, fieldValue }) =>
      fieldValue === undefined || fieldValue === null
        ? []
        : [[fieldKey, typeof fieldValue === 'string' ? fieldValue : JSON.stringify(fieldValue)]],
    ),
  )
