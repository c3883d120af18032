import { onePerLine, isVinyl, recordingLanguagesText as namesOf } from '@/catalogue/entryTexts'
import type { RecordEntry } from '@/types/catalogue'

/** Catalogue data of a version as rows for the product page. Only the licensor is HTML. */
export function versionRows(record: Pick<RecordEntry, 'fieldMap'>): { name: string; text?: string; html?: string }[] {
  const fields = record.fieldMap
  const vinylRows = [
    { name: '黑胶唱片尺寸', text: namesOf(fields?.record_size) },
    { name: '黑胶唱片转速', text: namesOf(fields?.record_speed) },
    { name: '黑胶唱片重量', text: fields?.record_weight },
  ]
  return [
    { name: '发行时间', text: fields?.Issue_date },
    { name: '唱片属性', text: namesOf(fields?.album_properties) },
    { name: '版本标签', text: namesOf(fields?.record_library_label) },
    { name: '版本唱片数量', text: fields?.record_quantity },
    { name: '唱片颜色', text: fields?.record_color },
    ...(isVinyl(record) ? vinylRows : []),
    { name: '包装总重量', text: fields?.package_weight },
    { name: '发声频道', text: namesOf(fields?.channels) },
    { name: '版本发行公司', text: onePerLine(fields?.publisher) },
    { name: '制造商', text: fields?.manufacturer },
    { name: '授权商与其他信息', html: fields?.copyright_licensor },
    { name: 'Catalog编码', text: onePerLine(fields?.catalog_code) },
    { name: 'ISBN编码', text: onePerLine(fields?.ISBN_code) },
    { name: '制作与盘中心编码', text: onePerLine(fields?.manufacturing_code) },
  ]
}
