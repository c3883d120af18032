import type { Song } from '../../../src/types/catalogue'
import type { StoredRecord } from '../catalogue'
import { Dice } from '../../dice'
import { exampleDataSource } from '../templates'
import { type AlbumSample, json, labelOf } from './albums'
import { dictionaries, dictItem, dictItems } from '../dictionaries'

/** A kind of release from which versions are generated. */
interface Edition {
  format: string
  labels: string
  /** Suffix of the title. */
  name?: [chinese: string, english: string]
  colour?: string
  /** Pressed in a random colour, which is added to the title. */
  isColoured?: true
  discs?: number
  /** Range of release years. */
  firstYear: number
  lastYear?: number
  releaseType?: string
}

/**
 * Latest release date of generated versions, and the date on which their prices are based. Fixed, because the samples
 * would otherwise change from day to day.
 */
export const LATEST = '2026-12-24'
const LAST_YEAR = Number(LATEST.slice(0, 4))
const BLACK = '黑色/Black'

/** Original release of an album: the first entry that covers its year. */
const firstEditions: Edition[] = [
  { format: '黑胶唱片LP', labels: '首版、单声道', firstYear: 0, lastYear: 1966 },
  { format: '黑胶唱片LP', labels: '首版、立体声', firstYear: 1967, lastYear: 1989 },
  { format: 'CD唱片', labels: '首版', firstYear: 1990, lastYear: 2012 },
  { format: '黑胶唱片LP', labels: '首版、附歌词本', firstYear: 2013 },
]
const laterEditions: Edition[] = [
  { format: 'CD唱片', labels: '附歌词本', firstYear: 1985 },
  { format: '盒式磁带', labels: '首版', firstYear: 1972, lastYear: 2003, colour: '透明/Clear' },
  { format: '黑胶唱片LP', labels: '180克重盘、重新母带处理', firstYear: 2010 },
  { format: '黑胶唱片LP', labels: '彩胶、限量版', firstYear: 2014, isColoured: true },
  {
    format: 'CD唱片',
    labels: '限量版',
    firstYear: 1990,
    name: ['电台现场', 'Radio Session'],
    releaseType: '非正式录音',
  },
  { format: 'CD唱片', labels: '重新母带处理、再版', firstYear: 1998 },
  { format: '黑胶唱片LP', labels: '宣传样片、立体声', firstYear: 1967, lastYear: 1992, releaseType: '宣传样片' },
  {
    format: '黑胶套装',
    labels: '双碟装、编号版、附海报',
    firstYear: 2015,
    name: ['纪念套装', 'Anniversary Box'],
    discs: 2,
  },
  { format: '盒式磁带', labels: '限量版', firstYear: 2015, name: ['便携版', 'Pocket Edition'], colour: '橙色/Orange' },
  {
    format: '黑胶唱片LP',
    labels: '半速刻片、编号版',
    firstYear: 2018,
    name: ['半速刻片', 'Half-Speed Master'],
    discs: 2,
  },
  {
    format: '黑胶唱片LP',
    labels: '图案胶、唱片节特别版',
    firstYear: 2016,
    name: ['唱片节特别版', 'Record Fair Edition'],
    colour: '图案/Picture',
  },
  { format: 'SACD唱片', labels: '重新母带处理', firstYear: 2001 },
  { format: '数字专辑', labels: '重新母带处理', firstYear: 2008 },
  { format: '黑胶EP', labels: '限量版', firstYear: 2017, name: ['选曲小碟', 'Selected Songs'] },
]
const colours = [
  '海玻璃蓝/Sea Glass Blue',
  '墨绿/Bottle Green',
  '琥珀/Amber',
  '烟灰/Smoke',
  '酒红/Wine Red',
  '雾白/Mist White',
  '薄荷/Mint',
  '透明/Clear',
  '橘子/Tangerine',
]
const countries = ['日本', '美国', '英国', '德国', '中国香港', '荷兰', '韩国', '法国']
const plants = [
  '银谷压片厂/Silver Valley Pressing',
  '东河唱片制造/East River Manufacturing',
  'Kiel & Sohn Presswerk',
  '汐見プレス/Shiomi Press',
  'Long Meadow Discs',
]

/** Only vinyl has a speed, a weight and songs numbered by side. */
const isVinyl = ({ format }: Edition) => format.includes('黑胶')

const unitOf = (format: string) =>
  dictionaries.record_quantity_unit.find(({ parentId }) => parentId === dictItem('album_properties', format).id)
    ?.dictName

function physicalFields(edition: Edition, dice: Dice) {
  const small = edition.format === '黑胶EP'
  const list = (type: Parameters<typeof dictItems>[0], names: string) => json(dictItems(type, names))
  if (!isVinyl(edition)) {
    const package_weight = edition.format === '数字专辑' ? '' : '110克/G'
    return { record_size: '[]', record_speed: '[]', record_weight: '', package_weight }
  }
  return {
    record_size: list('vinyl_record_size', small ? '10英寸' : '12英寸'),
    record_speed: list('vinyl_record_speed', small || edition.labels.includes('半速') ? '45转' : '33⅓转'),
    record_weight: edition.labels.includes('180') ? '180克/G' : `${dice.pick([130, 140, 150])}克/G`,
    package_weight: `${dice.integer(30, 42) * 10 * (edition.discs ?? 1)}克/G`,
  }
}

function numberSongs(songs: Song[], vinyl: boolean): Song[] {
  const half = Math.ceil(songs.length / 2)
  const number = (index: number) => (index < half ? `A${index + 1}` : `B${index - half + 1}`)
  return songs.map(({ value1, value2 }, index) => ({
    value0: vinyl ? number(index) : String(index + 1),
    value1,
    value2,
  }))
}

function versionNotes(edition: Edition, date: string, country: string, dice: Dice): string {
  const year = date.slice(0, 4)
  const about = [
    `${year}年于${country}发行。`,
    edition.labels.includes('重新母带处理') &&
      dice.pick(['由原始母带重新制作，动态保留得很完整。', '以第一代模拟母带为源，低频比旧版更清楚。']),
    edition.labels.includes('编号版') && `封底带手写编号，共 ${dice.integer(3, 20) * 100} 套。`,
    edition.colour && `唱片为${edition.colour.split('/')[0]}色，每张纹理略有不同。`.replace('色色', '色'),
    edition.releaseType === '非正式录音' && '来源为电台播出的录音，未经厂牌授权，此处仅作资料登记。',
    dice.pick([
      '封套为厚卡纸，内附纸质内袋。',
      '附折页歌词。',
      '封底条码有两种位置，内容一致。',
      '侧标常有褪色，属正常现象。',
    ]),
  ]
  return `<p>${about.filter(Boolean).join('')}</p>`
}

function withRandomColour(edition: Edition, dice: Dice): Edition {
  const colour = dice.pick(colours)
  const [chinese, english] = colour.split('/')
  return { ...edition, colour, name: [`${chinese}限定`, `${english} Edition`] }
}

/** Returns a random day in the given years, no later than `LATEST`. */
function dayBetween(earliest: number, latest: number, dice: Dice): string {
  const [month, day] = [dice.integer(1, 12), dice.integer(1, 28)].map((value) => String(value).padStart(2, '0'))
  const date = `${dice.integer(earliest, latest)}-${month}-${day}`
  return date > LATEST ? `${latest - 1}-${month}-${day}` : date
}

/**
 * Returns the original release followed by later editions. Some formats are released on the same day as the original.
 */
function createEditions(album: AlbumSample, count: number, dice: Dice): { edition: Edition; date: string }[] {
  const year = Number(album.date.slice(0, 4))
  const start = firstEditions.find(({ firstYear, lastYear = Infinity }) => year >= firstYear && year <= lastYear)!
  const possibleEditions = laterEditions.filter(({ lastYear = Infinity }) => lastYear >= year)
  const laterReleases = Array.from({ length: count - 1 }, (_, index) => {
    const kind = possibleEditions[index % possibleEditions.length]!
    const again = index >= possibleEditions.length
    const edition = kind.isColoured || (again && isVinyl(kind)) ? withRandomColour(kind, dice) : kind
    const earliest = Math.max(year, edition.firstYear)
    const latest = Math.min(edition.lastYear ?? LAST_YEAR, LAST_YEAR)
    if (earliest >= latest || (earliest === year && !again && dice.withProbability(50)))
      return { edition, date: album.date }
    return { edition, date: dayBetween(earliest + 1, latest, dice) }
  })
  return [{ edition: start, date: album.date }, ...laterReleases]
}

export function versionEntries(album: AlbumSample, entry: StoredRecord): StoredRecord[] {
  const dice = new Dice(`versions ${album.title}`)
  const songs = JSON.parse(entry.fieldMap.song_List ?? '[]') as Song[]
  const home = album.mainArtist?.country ?? '中国大陆'
  return createEditions(album, album.versions ?? dice.integer(1, 4), dice).map(({ edition, date }, index) => {
    const country = index > 0 && dice.withProbability(35) ? dice.pick(countries) : home
    const [chinese, english] = edition.name ?? []
    const name = chinese ? `${album.title}（${chinese}）` : album.title
    const code = `${dice.pick(['SW', 'DW', 'NS', 'HL', 'RT'])}-${dice.integer(1000, 9999)}`
    const label = labelOf(album.label)
    // Special editions have their own cover design with the same text.
    const front = edition.name && entry.pic ? `/pictures/sleeve/${album.id}-${album.id * 7 + index}.svg` : entry.pic
    return {
      id: album.id * 100 + index + 1,
      pid: album.id,
      title: name,
      name,
      recordName: album.title,
      pic: front,
      url: front ? [front, `/pictures/disc/${album.id + index}.svg`].join(',') : '',
      star: entry.star,
      yearIssue: date.slice(0, 4),
      userId: entry.userId,
      creatorName: entry.creatorName,
      isAnonymous: entry.isAnonymous,
      state: 1,
      fieldMap: {
        chineseName: album.chinese && chinese ? `${album.chinese}（${chinese}）` : (album.chinese ?? ''),
        englishName: album.english && english ? `${album.english} (${english})` : (album.english ?? ''),
        Issue_date: date,
        languages: entry.fieldMap.languages,
        music_type: entry.fieldMap.music_type,
        music_style: entry.fieldMap.music_style,
        officially_issued: json(dictItems('officially_issued', edition.releaseType ?? '正式发行')),
        Issuing_country: json(dictItems('nationality', country)),
        album_properties: json(dictItems('album_properties', edition.format)),
        record_library_label: json(dictItems('format_label', edition.labels.replace(/宣传样片、/, ''))),
        record_quantity: `${edition.discs ?? 1}×${unitOf(edition.format)}`,
        record_color: isVinyl(edition) ? (edition.colour ?? BLACK) : (edition.colour ?? ''),
        ...physicalFields(edition, dice),
        channels: json(dictItems('channels', edition.labels.includes('单声道') ? '单声道' : '立体声')),
        catalog_code: `${label.value1 || label.value0}:${code}`,
        ISBN_code: date.slice(0, 4) > '1984' ? `封底:69${dice.integer(10_000_000_000, 99_999_999_999)}` : '',
        manufacturing_code: isVinyl(edition)
          ? `A面:${code}-A${dice.integer(1, 4)}、B面:${code}-B${dice.integer(1, 4)}`
          : '',
        publisher: album.label,
        manufacturer: dice.pick(plants),
        version_information: versionNotes(edition, date, country, dice),
        copyright_licensor: `<p>℗ © ${date.slice(0, 4)} ${label.value1 || label.value0}</p>`,
        song_List: json(numberSongs(songs, isVinyl(edition))),
        ...exampleDataSource,
      },
    }
  })
}
