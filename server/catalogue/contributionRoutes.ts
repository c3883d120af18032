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
import type { Asked, Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { artistsOf } from './catalogue'
import { saveArtist, saveRecord } from './contributions'
import type { Entries, Reviewed } from './entries'
import { artistGroup, artistTemplate, recordTemplates } from './templates'

function own<Entry extends Reviewed>(asked: Asked<never>, entries: Entries<Entry>) {
  const { id } = asked.signedIn()
  return [...entries.values()].filter(({ userId }) => userId === id)
}
const countOf = (entries: Reviewed[]) => (wanted: number) => entries.filter(({ state }) => state === wanted).length

/** Deletes an entry that was never accepted. Succeeds if it is already deleted, so that requests can be retried. */
function remove<Entry extends Reviewed>(asked: Asked<{ id?: unknown }>, entries: Entries<Entry>) {
  const id = asked.number('id')
  const { id: user } = asked.signedIn()
  if (!entries.has(id)) return null
  if (entries.isAccepted(entries.shown(id, user))) throw new Refusal('已入库的内容不能删除')
  entries.delete(id)
  return null
}

function withdraw<Entry extends Reviewed>(asked: Asked<{ id?: unknown }>, entries: Entries<Entry>) {
  entries.withdraw(asked.number('id'), asked.signedIn().id)
  return null
}

/** The main artist of each accepted record, without duplicates. */
function artistGroups({ world: { catalogue } }: Asked): ArtistGroup[] {
  const groups = new Map<string, ArtistGroup>()
  for (const record of catalogue.records.values()) {
    const [star] = artistsOf(record)
    if (!star || !catalogue.records.isAccepted(record)) continue
    groups.set(star.starName, { star: star.starName, url: catalogue.artists.get(Number(star.id))?.pic })
  }
  return [...groups.values()]
}

export function contributionRoutes({ get, post }: Endpoints) {
  get(getCmsContentFieldV2, (asked) => recordTemplates[asked.number('type') === 3 ? 3 : 2])
  get(field_group, () => artistGroup)
  get(field_group_type, () => artistTemplate)

  post(library_save, (asked) => {
    const { records } = asked.world.catalogue
    if (asked.flag('isDeleted')) return remove(asked, records)
    const id = saveRecord(asked)
    return asked.number('id') ? null : id
  })
  post(recordLibrary_delete, (asked) => remove(asked, asked.world.catalogue.records))
  post(recordLibrary_conceal, (asked) => withdraw(asked, asked.world.catalogue.records))
  get(library_count, (asked) => {
    const { records } = asked.world.catalogue
    const { waiting, accepted, refused } = records.states
    const isVersion = asked.number('pid') === -1
    const count = countOf(own(asked, records).filter(({ pid }) => (pid !== 0) === isVersion))
    return { pendingNo: count(waiting), reviewedNo: count(accepted), rejectNo: count(refused) }
  })
  get(recordLibrary_groupCount, (asked) => {
    const words = asked.text('search').trim().toLowerCase()
    return asked.page(artistGroups(asked).filter(({ star }) => star.toLowerCase().includes(words)))
  })

  get(news_composite_count_new, (asked) => {
    const { records, artists } = asked.world.catalogue
    const entered = own(asked, records)
    const recordNo = entered.filter(({ pid }) => pid === 0).length
    return { starNo: own(asked, artists).length, recordNo, recordEditionNo: entered.length - recordNo }
  })

  post(singer_save, (asked) => {
    saveArtist(asked)
    return null
  })
  post(singer_delete, (asked) => remove(asked, asked.world.catalogue.artists))
  post(star_conceal, (asked) => withdraw(asked, asked.world.catalogue.artists))
  get(singer_count, (asked) => {
    const { artists } = asked.world.catalogue
    const { waiting, accepted, refused } = artists.states
    const count = countOf(own(asked, artists))
    return { checkingNo: count(waiting), checkSuccessNo: count(accepted), checkFailNo: count(refused) }
  })
}
