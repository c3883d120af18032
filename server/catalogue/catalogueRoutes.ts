import type { RecordField, RecordRow } from '../../src/types/catalogue'
import { listFromJson } from '../../src/utils/json'
import {
  dict_list,
  library_all,
  library_hotSale,
  library_info,
  library_list,
  library_suggest,
  list_rank,
  recordLibrary_dataProMsg,
  recordLibrary_echartsData,
  recordLibrary_ranking,
  recordLibrary_versionPrice,
  singer_info,
  singer_list,
} from '../../src/types/endpoints'
import type { Asked, Endpoints } from '../answer'
import type { World } from '../world'
import type { StoredArtist, StoredRecord } from './catalogue'
import { inSight, wantedArtists, wantedRecords } from './catalogueFilters'
import { dictionaries } from './dictionaries'
import { rankLevel, ranksOn } from './rankings'
import { artistRows } from './templates'

const ALBUM_MUSIC = 6
const VERSION = 9
const scoreType = ({ pid }: StoredRecord) => (pid === 0 ? ALBUM_MUSIC : VERSION)

/** Adds the rating, the numbers of users who have and want the record, and the user's own marks. */
function counted({ world, user }: Asked, entry: StoredRecord): StoredRecord {
  const { marks, ratings } = world
  return {
    ...entry,
    musicScore: ratings.average(scoreType(entry), entry.id),
    haveNo: marks.count('6', entry.id),
    wantNo: marks.count('7', entry.id),
    isHave: marks.has('6', entry.id, user?.id) ? 1 : 0,
    isWant: marks.has('7', entry.id, user?.id) ? 1 : 0,
  }
}

const ONLY_ON_ITS_PAGE = new Set(['credits', 'song_List', 'version_information', 'copyright_licensor'])

/** List row: omits the long texts that only the detail page shows. */
export function entryRow(asked: Asked, entry: StoredRecord): StoredRecord {
  const fieldMap = Object.fromEntries(Object.entries(entry.fieldMap).filter(([key]) => !ONLY_ON_ITS_PAGE.has(key)))
  return { ...counted(asked, entry), libraryDetails: undefined, fieldMap }
}
const rows = (asked: Asked, entries: StoredRecord[]) => asked.page(entries).map((entry) => entryRow(asked, entry))

/** Fields that distinguish an album's versions, plus the names used when a version is put up for sale. */
const toldApartBy: RecordField[] = [
  'Issue_date',
  'album_properties',
  'Issuing_country',
  'record_color',
  'chineseName',
  'englishName',
]

/** Row for the record pickers of forms, which also need an album's songs and a summary of its versions. */
function rowToChoose(asked: Asked, entry: StoredRecord): RecordRow {
  const chosen = entryRow(asked, entry)
  chosen.fieldMap.song_List = entry.fieldMap.song_List
  if (entry.pid !== 0) return chosen
  const { records, versionsOf } = asked.world.catalogue
  const seen = versionsOf(entry.id).filter(inSight(asked, records))
  const version = seen.map(({ id, name, fieldMap }) => ({
    id,
    name,
    fieldMap: Object.fromEntries(toldApartBy.map((key) => [key, fieldMap[key]])),
  }))
  return { ...chosen, version }
}

/** Recommended albums. The operator's can be filtered by an item of the `language_other` dictionary. */
function picks(asked: Asked): StoredRecord[] {
  const { catalogue } = asked.world
  const picked = wantedRecords(
    asked,
    catalogue.picks[asked.number('sugType', 1) === 2 ? 2 : 1].map((id) => catalogue.record(id)),
  )
  const language = dictionaries.language_other.find(({ id }) => id === asked.number('recommendLanguage'))
  return language ? picked.filter(({ fieldMap }) => fieldMap.languages?.includes(`"${language.dictName}"`)) : picked
}

function soldCopies({ catalogue, sales }: World, album: number, property: number): number {
  const versions = catalogue
    .versionsOf(album)
    .filter(({ fieldMap }) => fieldMap.album_properties?.includes(`"id":${property},`))
  return versions.reduce((sum, { id }) => sum + sales.of(id).length, 0)
}

/** Albums in a language, sorted by the number of copies sold in one format. */
function bestSellers(asked: Asked) {
  const language = asked.text('languages')
  return wantedRecords(asked)
    .filter(({ fieldMap }) => !language || fieldMap.languages?.includes(`"id":${language},`))
    .map((entry) => ({ entry, soldNum: soldCopies(asked.world, entry.id, asked.number('albumProperties')) }))
    .filter(({ soldNum }) => soldNum > 0)
    .sort((a, b) => b.soldNum - a.soldNum)
}

const ENOUGH_RATERS = 3

/** Top 50 records of a ranking board with enough ratings, best first. */
function ranking(asked: Asked) {
  const { catalogue, ratings } = asked.world
  return [...catalogue.records.values()]
    .filter(ranksOn(asked.number('sourceId')))
    .map((entry) => ({ entry, ...ratings.summary(scoreType(entry), entry.id) }))
    .filter(({ musicNo = 0 }) => musicNo >= ENOUGH_RATERS)
    .sort((a, b) => b.musicAvg! - a.musicAvg! || b.musicNo! - a.musicNo!)
    .slice(0, 50)
}

/** Accounts are stored with the id of their platform; the response includes the platform's icon. */
function withIcons({ social_media, ...fields }: StoredArtist['fieldMap']): StoredArtist['fieldMap'] {
  const iconOf = (id: unknown) => dictionaries.social_media.find((it) => it.id === Number(id))?.imgUrl
  const accounts = listFromJson<{ value0?: number }>(social_media).map((it) => ({ ...it, value2: iconOf(it.value0) }))
  return { ...fields, social_media: JSON.stringify(accounts) }
}

export function catalogueRoutes({ get }: Endpoints) {
  get(dict_list, (asked) => dictionaries[asked.text('dictType') as keyof typeof dictionaries] ?? [])

  get(library_list, (asked) => asked.page(wantedRecords(asked)).map((entry) => rowToChoose(asked, entry)))
  get(library_all, (asked) => wantedRecords(asked).map((entry) => entryRow(asked, entry)))
  get(library_suggest, (asked) => ({ list: rows(asked, picks(asked)) }))
  get(library_info, (asked) => counted(asked, asked.world.catalogue.records.shown(asked.number('id'), asked.user?.id)))
  get(library_hotSale, (asked) => ({
    list: asked.page(bestSellers(asked)).map(({ entry, soldNum }) => ({ ...entryRow(asked, entry), soldNum })),
  }))

  get(list_rank, (asked) => rankLevel(asked.number('pid')))
  get(recordLibrary_ranking, (asked) =>
    ranking(asked).map(({ entry, musicAvg, musicNo = 0 }) => ({
      ...entryRow(asked, entry),
      score: musicAvg,
      person: musicNo,
    })),
  )

  get(recordLibrary_versionPrice, (asked) => asked.world.sales.price(asked.number('id')))
  get(recordLibrary_echartsData, (asked) =>
    asked.world.sales.of(asked.number('id')).map(({ createDate, price }) => ({ createDate, saleMoney: price })),
  )
  get(recordLibrary_dataProMsg, (asked) => [...asked.world.sales.of(asked.number('id'))].reverse())

  get(singer_list, (asked) => asked.page(wantedArtists(asked)))
  get(singer_info, (asked) => {
    const artist = asked.world.catalogue.artists.shown(asked.number('id'), asked.user?.id)
    return { ...artist, fieldMap: withIcons(artist.fieldMap), fieldList: artistRows(artist.fieldMap) }
  })
}
