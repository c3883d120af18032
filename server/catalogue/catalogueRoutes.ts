import { RatingBindType, type RecordField, type RecordRow } from '../../src/types/catalogue'
import { ShelfKind } from '../../src/types/userHome'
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
import type { ApiRequest, Endpoints } from '../endpoints'
import type { World } from '../world'
import type { StoredArtist, StoredRecord } from './catalogue'
import { visibilityFilter, filterArtists, filterRecords } from './catalogueFilters'
import { dictionaries } from './dictionaries'
import { childNodes, boardFilter } from './rankings'
import { toArtistFieldRows } from './templates'

const ratingType = ({ pid }: StoredRecord) => (pid === 0 ? RatingBindType.music : RatingBindType.version)

function withRatingAndMarks({ world, user }: ApiRequest, entry: StoredRecord): StoredRecord {
  const { marks, ratings } = world
  return {
    ...entry,
    musicScore: ratings.average(ratingType(entry), entry.id),
    haveNo: marks.count(String(ShelfKind.have), entry.id),
    wantNo: marks.count(String(ShelfKind.want), entry.id),
    isHave: marks.has(String(ShelfKind.have), entry.id, user?.id) ? 1 : 0,
    isWant: marks.has(String(ShelfKind.want), entry.id, user?.id) ? 1 : 0,
  }
}

const DETAIL_ONLY_FIELDS = new Set(['credits', 'song_List', 'version_information', 'copyright_licensor'])

/** Response for lists, without the long texts that only the detail page shows. */
export function toEntryResponse(request: ApiRequest, entry: StoredRecord): StoredRecord {
  const fieldMap = Object.fromEntries(Object.entries(entry.fieldMap).filter(([key]) => !DETAIL_ONLY_FIELDS.has(key)))
  return { ...withRatingAndMarks(request, entry), libraryDetails: undefined, fieldMap }
}

/** Fields by which users tell an album's versions apart, and the names that the form for selling a version needs. */
const versionSummaryFields: RecordField[] = [
  'Issue_date',
  'album_properties',
  'Issuing_country',
  'record_color',
  'chineseName',
  'englishName',
]

/**
 * Response for `library_list`. Includes the songs and, for albums, a summary of the versions, because forms select
 * records from this list.
 */
function toRecordRowResponse(request: ApiRequest, entry: StoredRecord): RecordRow {
  const response = toEntryResponse(request, entry)
  response.fieldMap.song_List = entry.fieldMap.song_List
  if (entry.pid !== 0) return response
  const { records, versionsOf } = request.world.catalogue
  const visibleVersions = versionsOf(entry.id).filter(visibilityFilter(request, records))
  const version = visibleVersions.map(({ id, name, fieldMap }) => ({
    id,
    name,
    fieldMap: Object.fromEntries(versionSummaryFields.map((key) => [key, fieldMap[key]])),
  }))
  return { ...response, version }
}

/**
 * Albums recommended by the operator (`sugType=2`) or by users. The optional filter `recommendLanguage` is an id from
 * the dictionary `language_other`.
 */
function recommendedAlbums(request: ApiRequest): StoredRecord[] {
  const { catalogue } = request.world
  const albums = filterRecords(
    request,
    catalogue.recommendedIds[request.number('sugType', 1) === 2 ? 2 : 1].map((id) => catalogue.getRecord(id)),
  )
  const language = dictionaries.language_other.find(({ id }) => id === request.number('recommendLanguage'))
  return language ? albums.filter(({ fieldMap }) => fieldMap.languages?.includes(`"${language.dictName}"`)) : albums
}

function countSoldCopies({ catalogue, versionSales }: World, albumId: number, formatId: number): number {
  // Versions store their formats as JSON text. The comma keeps id 1 from matching 12.
  const versions = catalogue
    .versionsOf(albumId)
    .filter(({ fieldMap }) => fieldMap.album_properties?.includes(`"id":${formatId},`))
  return versions.reduce((sum, { id }) => sum + versionSales.of(id).length, 0)
}

/** Albums, optionally in one language, sorted by the number of copies sold in the format `albumProperties`. */
function bestSellers(request: ApiRequest) {
  const language = request.text('languages')
  return filterRecords(request)
    .filter(({ fieldMap }) => !language || fieldMap.languages?.includes(`"id":${language},`))
    .map((entry) => ({ entry, soldNum: countSoldCopies(request.world, entry.id, request.number('albumProperties')) }))
    .filter(({ soldNum }) => soldNum > 0)
    .sort((a, b) => b.soldNum - a.soldNum)
}

const MIN_RATERS = 3

function rankedRecords(request: ApiRequest) {
  const { catalogue, ratings } = request.world
  return [...catalogue.records.values()]
    .filter(boardFilter(request.number('sourceId')))
    .map((entry) => ({ entry, ...ratings.summary(ratingType(entry), entry.id) }))
    .filter(({ musicNo = 0 }) => musicNo >= MIN_RATERS)
    .sort((a, b) => b.musicAvg! - a.musicAvg! || b.musicNo! - a.musicNo!)
    .slice(0, 50)
}

/** Adds the platform's icon as `value2` to an artist's social media accounts. `value0` is the platform's id. */
function withSocialMediaIcons({ social_media, ...fields }: StoredArtist['fieldMap']): StoredArtist['fieldMap'] {
  const iconOf = (id: unknown) => dictionaries.social_media.find((it) => it.id === Number(id))?.imgUrl
  const accounts = listFromJson<{ value0?: number }>(social_media).map((it) => ({ ...it, value2: iconOf(it.value0) }))
  return { ...fields, social_media: JSON.stringify(accounts) }
}

export function catalogueRoutes({ get }: Endpoints) {
  get(dict_list, (request) => dictionaries[request.text('dictType') as keyof typeof dictionaries] ?? [])

  get(library_list, (request) =>
    request.paginate(filterRecords(request)).map((entry) => toRecordRowResponse(request, entry)),
  )
  get(library_all, (request) => filterRecords(request).map((entry) => toEntryResponse(request, entry)))
  get(library_suggest, (request) => ({
    list: request.paginate(recommendedAlbums(request)).map((entry) => toEntryResponse(request, entry)),
  }))
  get(library_info, (request) =>
    withRatingAndMarks(request, request.world.catalogue.records.getVisible(request.number('id'), request.user?.id)),
  )
  get(library_hotSale, (request) => ({
    list: request
      .paginate(bestSellers(request))
      .map(({ entry, soldNum }) => ({ ...toEntryResponse(request, entry), soldNum })),
  }))

  get(list_rank, (request) => childNodes(request.number('pid')))
  get(recordLibrary_ranking, (request) =>
    rankedRecords(request).map(({ entry, musicAvg, musicNo = 0 }) => ({
      ...toEntryResponse(request, entry),
      score: musicAvg,
      person: musicNo,
    })),
  )

  get(recordLibrary_versionPrice, (request) => request.world.versionSales.priceRange(request.number('id')))
  get(recordLibrary_echartsData, (request) =>
    request.world.versionSales
      .of(request.number('id'))
      .map(({ createDate, price }) => ({ createDate, saleMoney: price })),
  )
  // Latest sale first.
  get(recordLibrary_dataProMsg, (request) => [...request.world.versionSales.of(request.number('id'))].reverse())

  get(singer_list, (request) => request.paginate(filterArtists(request)))
  get(singer_info, (request) => {
    const artist = request.world.catalogue.artists.getVisible(request.number('id'), request.user?.id)
    return { ...artist, fieldMap: withSocialMediaIcons(artist.fieldMap), fieldList: toArtistFieldRows(artist.fieldMap) }
  })
}
