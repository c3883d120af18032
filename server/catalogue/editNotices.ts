import { editNoticeTypesByEntry, type EditNotice } from '../../src/types/userCentre'
import { Table } from '../table'
import { timeInDays, latestFirst } from '../time'
import type { Catalogue } from './catalogue'
import type { Entries, ReviewedEntry } from './entries'

type EntryKind = keyof typeof editNoticeTypesByEntry
type NoticeSubject = Pick<EditNotice, 'title' | 'fieldMap'>
interface StoredNotice extends NoticeSubject {
  userId: number
  entryId: number
  type: number
  content?: string
  createDate: Date
  isSeen: boolean
}

/**
 * The ids of edit notices start above this number, far from those of comments, because `fabulous_delMsg` deletes either
 * of them by id.
 */
const ID_OFFSET = 50_000_000
/** Number of unread sample notices about records, and as many about artists. */
const UNREAD_SAMPLES_PER_KIND = 3

/** Notices about proposed changes. While the review is pending, there is one that says so; the result replaces it. */
export class EditNotices extends Table<StoredNotice> {
  constructor({ records, artists }: Catalogue) {
    super('该提醒不存在')
    this.lastId = ID_OFFSET
    this.createNoticesForProposals(
      records,
      ({ pid }) => (pid ? 'version' : 'album'),
      ({ title, fieldMap }) => ({ title, fieldMap }),
    )
    this.createNoticesForProposals(
      artists,
      () => 'artist',
      ({ starName, fieldMap }) => ({ title: starName, fieldMap }),
    )
  }

  of = (recipientId: number) => latestFirst(this.all().filter(({ userId }) => userId === recipientId))

  /** Creates notices for the existing proposals, and for all later ones. */
  private createNoticesForProposals<Entry extends ReviewedEntry>(
    entries: Entries<Entry>,
    kindOf: (entry: Entry) => EntryKind,
    describe: (entry: Entry) => NoticeSubject,
  ) {
    const { waiting, accepted, refused } = entries.states
    const addNotice = (proposal: Entry, createDate = new Date(), isSeen = false) => {
      const { id: entryId, updator, failedMsg: content, state } = proposal
      const [waitingType, acceptedType, refusedType] = editNoticeTypesByEntry[kindOf(proposal)]
      const type = { [waiting]: waitingType, [accepted]: acceptedType, [refused]: refusedType }[state]!
      const { title, fieldMap } = describe(proposal)
      this.add({ userId: Number(updator), entryId, type, title, fieldMap, content, createDate, isSeen })
    }
    entries.proposals.forEach((proposal, index) => {
      const sampleDate = timeInDays(-0.2 - index * 1.7)
      addNotice(proposal, sampleDate, index >= UNREAD_SAMPLES_PER_KIND)
    })
    entries.onProposalChange = (entryId, userId, proposal) => {
      // The proposal has been reviewed, replaced or withdrawn, so the notice that it is pending is obsolete.
      const [waitingType] = editNoticeTypesByEntry[kindOf(entries.getExisting(entryId))]
      for (const notice of this.of(Number(userId)))
        if (notice.entryId === entryId && notice.type === waitingType) this.remove(notice.id)
      if (proposal) addNotice(proposal)
    }
  }
}
