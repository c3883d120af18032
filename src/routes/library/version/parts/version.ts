import { onePerLine, isVinyl, recordingLanguagesText, regionText } from '@/catalogue/entryTexts'
import { factIcons } from '@/catalogue/rowFacts'
import type { RecordEntry } from '@/types/catalogue'
import type { Fact } from '../../parts/entry'

type VersionFields = Pick<RecordEntry, 'fieldMap'>

/** `recordingLanguagesText` isn't limited to languages. */
const itemNames = recordingLanguagesText

export const factsOf = ({ fieldMap }: VersionFields): Fact[] =>
  [
    { icon: factIcons.releaseDate, text: fieldMap?.Issue_date ?? '' },
    { icon: factIcons.region, text: regionText(fieldMap?.Issuing_country) },
    { icon: factIcons.mediaFormat, text: itemNames(fieldMap?.album_properties) },
  ].filter((fact) => fact.text)

/** Row of a data sheet, with either `text`, which may have several lines, or `html`. */
interface DataRow {
  name: string
  english: string
  text?: string
  html?: string
}
export interface DataSheet {
  popTitle: string
  english: string
  rows: DataRow[]
}

export function versionDataSheet(version: VersionFields): DataSheet {
  const fields = version.fieldMap
  const vinylRows = [
    { name: '黑胶唱片尺寸', english: 'Vinyl Record Size', text: itemNames(fields?.record_size) },
    { name: '黑胶唱片转速', english: 'Vinyl Record Speed', text: itemNames(fields?.record_speed) },
    { name: '黑胶唱片重量', english: 'Vinyl Record Weight', text: fields?.record_weight },
  ]
  const rows = [
    { name: '唱片数量', english: 'Record Quantity', text: fields?.record_quantity },
    { name: '版本标签', english: 'Format Label', text: itemNames(fields?.record_library_label) },
    { name: '唱片颜色', english: 'Record Color', text: fields?.record_color },
    ...(isVinyl(version) ? vinylRows : []),
    { name: '包装总重量', english: 'Package Weight', text: fields?.package_weight },
    { name: '发声频道', english: 'Channels', text: itemNames(fields?.channels) },
    { name: 'Catalog编码', english: 'Catalog Numbers', text: onePerLine(fields?.catalog_code) },
    { name: 'ISBN编号', english: 'ISBN Barcode', text: onePerLine(fields?.ISBN_code) },
    { name: '制作与盘中心编码', english: 'Matrix & Runout Numbers', text: onePerLine(fields?.manufacturing_code) },
  ]
  return { popTitle: '版本数据', english: 'Version Datas', rows }
}

export function companyDataSheet({ fieldMap }: VersionFields): DataSheet {
  const rows = [
    { name: '版本发行公司', english: 'Version Release Labels', text: onePerLine(fieldMap?.publisher) },
    { name: '制造商', english: 'Manufacturers', text: fieldMap?.manufacturer },
    { name: '版权授权商与其他信息', english: 'More Info and Companies', html: fieldMap?.copyright_licensor },
  ]
  return { popTitle: '发行，制造与其他信息', english: 'Version Companies Info', rows }
}
