import type { ArtistGroup } from '../../src/types/contributions'
import {
  field_group,
  field_group_type,
  getCmsContentFieldV2,
  library_count,
  library_save,
  news_composite_count_new,
  recordLibrary_conceal,
  recordLibrary_delete,
  recordLibrary_groupCount,
  singer_count,
  singer_delete,
  singer_save,
  star_conceal,
} from '../../src/types/endpoints'
import type { ApiRequest, Endpoints } from '../endpoints'
import { ApiError } from '../apiError'
import { artistsOf } from './catalogue'
import { saveArtist, saveRecord } from './contributions'
import type { Entries, ReviewedEntry } from './entries'
import { artistFieldGroup, artistTemplate, formTemplates } from './templates'

function ownEntries<Entry extends ReviewedEntry>(request: ApiRequest<never>, entries: Entries<Entry>) {
  const { id } = request.requireUser()
  return [...entries.values()].filter(({ userId }) => userId === id)
}
const stateCounter = (entries: ReviewedEntry[]) => (countedState: number) =>
  entries.filter(({ state }) => state === countedState).length

/** Deletes an entry that was never accepted. Succeeds if it is already deleted, so that requests can be retried. */
function removeEntry<Entry extends ReviewedEntry>(request: ApiRequest<{ id?: unknown }>, entries: Entries<Entry>) {
  const id = request.number('id')
  const { id: userId } = request.requireUser()
  if (!entries.has(id)) return null
  if (entries.isAccepted(entries.getVisible(id, userId))) throw new ApiError('已入库的内容不能删除')
  entries.delete(id)
  return null
}

function withdrawProposal<Entry extends ReviewedEntry>(request: ApiRequest<{ id?: unknown }>, entries: Entries<Entry>) {
  entries.withdraw(request.number('id'), request.requireUser().id)
  return null
}

/** The main artist of each accepted record, without duplicates. */
function mainArtists({ world: { catalogue } }: ApiRequest): ArtistGroup[] {
  const artistsByName = new Map<string, ArtistGroup>()
  for (const record of catalogue.records.values()) {
    const [star] = artistsOf(record)
    if (!star || !catalogue.records.isAccepted(record)) continue
    artistsByName.set(star.starName, { star: star.starName, url: catalogue.artists.get(Number(star.id))?.pic })
  }
  return [...artistsByName.values()]
}

export function contributionRoutes({ get, post }: Endpoints) {
  // `type` is 2 for albums and 3 for versions.
  get(getCmsContentFieldV2, (request) => (request.number('type') === 3 ? formTemplates.version : formTemplates.album))
  get(field_group, () => artistFieldGroup)
  get(field_group_type, () => artistTemplate)

  post(library_save, (request) => {
    const { records } = request.world.catalogue
    if (request.flag('isDeleted')) return removeEntry(request, records)
    const savedId = saveRecord(request)
    const isNew = !request.number('id')
    return isNew ? savedId : null
  })
  post(recordLibrary_delete, (request) => removeEntry(request, request.world.catalogue.records))
  post(recordLibrary_conceal, (request) => withdrawProposal(request, request.world.catalogue.records))
  get(library_count, (request) => {
    const { records } = request.world.catalogue
    const { waiting, accepted, refused } = records.states
    // `pid` is -1 for versions and 0 for albums.
    const countsVersions = request.number('pid') === -1
    const count = stateCounter(ownEntries(request, records).filter(({ pid }) => (pid !== 0) === countsVersions))
    return { pendingNo: count(waiting), reviewedNo: count(accepted), rejectNo: count(refused) }
  })
  get(recordLibrary_groupCount, (request) => {
    const search = request.text('search').trim().toLowerCase()
    return request.paginate(mainArtists(request).filter(({ star }) => star.toLowerCase().includes(search)))
  })

  get(news_composite_count_new, (request) => {
    const { records, artists } = request.world.catalogue
    const ownRecords = ownEntries(request, records)
    const recordNo = ownRecords.filter(({ pid }) => pid === 0).length
    return { starNo: ownEntries(request, artists).length, recordNo, recordEditionNo: ownRecords.length - recordNo }
  })

  post(singer_save, (request) => {
    saveArtist(request)
    return null
  })
  post(singer_delete, (request) => removeEntry(request, request.world.catalogue.artists))
  post(star_conceal, (request) => withdrawProposal(request, request.world.catalogue.artists))
  get(singer_count, (request) => {
    const { artists } = request.world.catalogue
    const { waiting, accepted, refused } = artists.states
    const count = stateCounter(ownEntries(request, artists))
    return { checkingNo: count(waiting), checkSuccessNo: count(accepted), checkFailNo: count(refused) }
  })
}
