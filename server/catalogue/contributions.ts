import type { StarRef } from '../../src/types/catalogue'
import type { ArtistDraft, CmsContentField, RecordDraft } from '../../src/types/contributions'
import type { Asked } from '../answer'
import { Refusal } from '../refusal'
import type { Account } from '../users/accounts'
import { artistsOf, type StoredRecord } from './catalogue'
import type { Entries, Reviewed } from './entries'
import { valuesOf } from './templates'

export const REVIEW_SECONDS = 5

/** The one thing that the staff of the samples find fault with, so that people can see a refusal. */
export const faultOf = (name: string) => (name.includes('退回') ? '名称与实物不符，请核对后重新提交' : undefined)

/** The entry that somebody wants to change, unless another change to it waits; nothing when they enter a new one. */
function toChange<Entry extends Reviewed>(entries: Entries<Entry>, id: number, user: Account, kind: string) {
  if (!id) return undefined
  if (entries.waitingFor(id)) throw new Refusal(`该${kind}正在审核中，无法提交修改`)
  return entries.shown(id, user.id)
}

/** Whoever enters something and whoever changes it stand beside it, with their names or without. */
function signature(asked: Asked<Pick<ArtistDraft, 'isAnonymous' | 'isUpdateAnonymous'>>, isProposal: boolean) {
  const { id, nickName } = asked.signedIn()
  return isProposal
    ? { updator: id, updatorName: nickName, isUpdateAnonymous: asked.flag('isUpdateAnonymous') }
    : { userId: id, creatorName: nickName, isAnonymous: asked.flag('isAnonymous') }
}

const fieldsOf = (asked: Asked<{ fieldList?: unknown }>, known?: { fieldMap: object }) => ({
  ...known?.fieldMap,
  ...valuesOf(asked.json<CmsContentField[]>('fieldList')),
})

/** What a version says of its album, and what lists tell it by. */
function ofAlbum({ title, fieldMap }: StoredRecord, version: StoredRecord): StoredRecord {
  const { languages, music_type, music_style } = fieldMap
  return {
    ...version,
    name: version.title,
    recordName: title,
    fieldMap: { ...version.fieldMap, languages, music_type, music_style },
  }
}

/** Takes in an album or a version and answers its number. What isn't sent stays as it was. */
export function saveRecord(asked: Asked<RecordDraft>): number {
  const { catalogue, agenda } = asked.world
  const { records } = catalogue
  const user = asked.signedIn()
  const known = toChange(records, asked.number('id'), user, asked.number('pid') ? '唱片版本' : '唱片')
  const pid = asked.number('pid', known?.pid)
  const sent = (name: 'title' | 'pic' | 'url' | 'libraryDetails') => asked.text(name) || (known?.[name] ?? '')
  const fieldMap: StoredRecord['fieldMap'] = fieldsOf(asked, known)
  const entry = {
    ...known,
    ...signature(asked, known !== undefined && records.isAccepted(known)),
    id: known?.id ?? records.nextId(),
    pid,
    title: sent('title'),
    pic: sent('pic'),
    url: sent('url'),
    star: JSON.stringify(asked.json<StarRef[]>('star') ?? (known ? artistsOf(known) : [])),
    libraryDetails: sent('libraryDetails'),
    yearIssue: fieldMap.Issue_date?.slice(0, 4),
    state: records.states.waiting,
    fieldMap,
  }
  records.submit(pid === 0 ? entry : ofAlbum(records.shown(pid, user.id), entry))
  agenda.later(REVIEW_SECONDS, () =>
    records.review(entry.id, (it) => {
      const album = records.get(it.pid)
      const isLost = it.pid !== 0 && !(album && records.isAccepted(album))
      return faultOf(it.title) ?? (isLost ? '所属唱片尚未入库' : undefined)
    }),
  )
  return entry.id
}

/** The same for an artist. */
export function saveArtist(asked: Asked<ArtistDraft>) {
  const { catalogue, agenda } = asked.world
  const { artists } = catalogue
  const known = toChange(artists, asked.number('id'), asked.signedIn(), '艺术家')
  const sent = (name: 'starName' | 'pic' | 'imgUrl' | 'brief') => asked.text(name) || (known?.[name] ?? '')
  const entry = {
    ...known,
    ...signature(asked, known !== undefined && artists.isAccepted(known)),
    id: known?.id ?? artists.nextId(),
    starName: sent('starName'),
    pic: sent('pic'),
    imgUrl: sent('imgUrl'),
    brief: sent('brief'),
    state: artists.states.waiting,
    fieldMap: fieldsOf(asked, known),
  }
  artists.submit(entry)
  agenda.later(REVIEW_SECONDS, () => artists.review(entry.id, ({ starName }) => faultOf(starName)))
}
