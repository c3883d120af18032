import type { StarRef } from '../../src/types/catalogue'
import type { ArtistDraft, CmsContentField, RecordDraft } from '../../src/types/contributions'
import type { ApiRequest } from '../endpoints'
import { ApiError } from '../apiError'
import type { Account } from '../users/accounts'
import { artistsOf, type StoredRecord } from './catalogue'
import type { Entries, ReviewedEntry } from './entries'
import { toFieldMap } from './templates'

/** Time until the simulated review of a contribution ends. */
export const REVIEW_SECONDS = 5

/** The simulated review rejects names that contain "退回", so that rejections can be tried out. */
export const rejectionReason = (name: string) =>
  name.includes('退回') ? '名称与实物不符，请核对后重新提交' : undefined

/**
 * Returns the entry to change, or undefined for a new one, whose `id` is 0. Throws if another change to the entry is
 * under review.
 */
function findEntryToChange<Entry extends ReviewedEntry>(
  entries: Entries<Entry>,
  id: number,
  user: Account,
  kindName: string,
) {
  if (!id) return undefined
  if (entries.pendingProposal(id)) throw new ApiError(`该${kindName}正在审核中，无法提交修改`)
  return entries.getVisible(id, user.id)
}

/** Returns the fields that name the user as the author of an entry or, for a proposal, as its last editor. */
function authorFields(
  request: ApiRequest<Pick<ArtistDraft, 'isAnonymous' | 'isUpdateAnonymous'>>,
  isProposal: boolean,
) {
  const { id, nickName } = request.requireUser()
  return isProposal
    ? { updator: id, updatorName: nickName, isUpdateAnonymous: request.flag('isUpdateAnonymous') }
    : { userId: id, creatorName: nickName, isAnonymous: request.flag('isAnonymous') }
}

const mergeFieldMap = (request: ApiRequest<{ fieldList?: unknown }>, existing?: { fieldMap: object }) => ({
  ...existing?.fieldMap,
  ...toFieldMap(request.json<CmsContentField[]>('fieldList')),
})

/** Copies the album's title, languages and genres to a version, because lists of versions display or filter by them. */
function withAlbumFields({ title, fieldMap }: StoredRecord, version: StoredRecord): StoredRecord {
  const { languages, music_type, music_style } = fieldMap
  return {
    ...version,
    name: version.title,
    recordName: title,
    fieldMap: { ...version.fieldMap, languages, music_type, music_style },
  }
}

/** Saves an album or a version for review and returns its id. Fields that weren't sent keep their values. */
export function saveRecord(request: ApiRequest<RecordDraft>): number {
  const { catalogue, scheduler } = request.world
  const { records } = catalogue
  const user = request.requireUser()
  const existing = findEntryToChange(records, request.number('id'), user, request.number('pid') ? '唱片版本' : '唱片')
  const pid = request.number('pid', existing?.pid)
  const submittedOrExisting = (name: 'title' | 'pic' | 'url' | 'libraryDetails') =>
    request.text(name) || (existing?.[name] ?? '')
  const fieldMap: StoredRecord['fieldMap'] = mergeFieldMap(request, existing)
  const entry = {
    ...existing,
    ...authorFields(request, existing !== undefined && records.isAccepted(existing)),
    id: existing?.id ?? records.nextId(),
    pid,
    title: submittedOrExisting('title'),
    pic: submittedOrExisting('pic'),
    url: submittedOrExisting('url'),
    star: JSON.stringify(request.json<StarRef[]>('star') ?? (existing ? artistsOf(existing) : [])),
    libraryDetails: submittedOrExisting('libraryDetails'),
    yearIssue: fieldMap.Issue_date?.slice(0, 4),
    state: records.states.waiting,
    fieldMap,
  }
  records.submit(pid === 0 ? entry : withAlbumFields(records.getVisible(pid, user.id), entry))
  scheduler.later(REVIEW_SECONDS, () =>
    records.review(entry.id, (it) => {
      const album = records.get(it.pid)
      const lacksAcceptedAlbum = it.pid !== 0 && !(album && records.isAccepted(album))
      return rejectionReason(it.title) ?? (lacksAcceptedAlbum ? '所属唱片尚未入库' : undefined)
    }),
  )
  return entry.id
}

export function saveArtist(request: ApiRequest<ArtistDraft>) {
  const { catalogue, scheduler } = request.world
  const { artists } = catalogue
  const existing = findEntryToChange(artists, request.number('id'), request.requireUser(), '艺术家')
  const submittedOrExisting = (name: 'starName' | 'pic' | 'imgUrl' | 'brief') =>
    request.text(name) || (existing?.[name] ?? '')
  const entry = {
    ...existing,
    ...authorFields(request, existing !== undefined && artists.isAccepted(existing)),
    id: existing?.id ?? artists.nextId(),
    starName: submittedOrExisting('starName'),
    pic: submittedOrExisting('pic'),
    imgUrl: submittedOrExisting('imgUrl'),
    brief: submittedOrExisting('brief'),
    state: artists.states.waiting,
    fieldMap: mergeFieldMap(request, existing),
  }
  artists.submit(entry)
  scheduler.later(REVIEW_SECONDS, () => artists.review(entry.id, ({ starName }) => rejectionReason(starName)))
}
