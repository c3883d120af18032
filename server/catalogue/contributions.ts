import type { StarRef } from '../../src/types/catalogue'
import type { ArtistDraft, CmsContentField, RecordDraft } from '../../src/types/contributions'
import type { Asked } from '../answer'
import { Refusal } from '../refusal'
import type { Account } from '../users/accounts'
import { artistsOf, type StoredRecord } from './catalogue'
import type { Entries, Reviewed } from './entries'
import { valuesOf } from './templates'

export const REVIEW_SECONDS = 5

/** Simulated review: rejects names that contain "退回", so that rejections can be tried out. */
export const faultOf = (name: string) => (name.includes('退回') ? '名称与实物不符，请核对后重新提交' : undefined)

/** Returns the entry to change, or undefined for a new one. Refuses if another change to the entry is pending. */
function toChange<Entry extends Reviewed>(entries: Entries<Entry>, id: number, user: Account, kind: string) {
  if (!id) return undefined
  if (entries.waitingFor(id)) throw new Refusal(`该${kind}正在审核中，无法提交修改`)
  return entries.shown(id, user.id)
}

/** Name and anonymity of the user, stored as the entry's author or as its last editor. */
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

/** Copies the album's title, languages and genres to a version, which lists display and filter by. */
function ofAlbum({ title, fieldMap }: StoredRecord, version: StoredRecord): StoredRecord {
  const { languages, music_type, music_style } = fieldMap
  return {
    ...version,
    name: version.title,
    recordName: title,
    fieldMap: { ...version.fieldMap, languages, music_type, music_style },
  }
}

/** Saves an album or a version for review and returns its id. Fields that weren't sent keep their values. */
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
