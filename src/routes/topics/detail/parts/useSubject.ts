import { computed } from 'vue'
import { artistTitle, recordTitle, type EntryTitle } from '@/catalogue/recordNames'
import { recordRoute } from '@/catalogue/recordRoute'
import { joinNonEmpty } from '@/catalogue/entryTexts'
import { useResource } from '@/kit/resource'
import { call, type Outcome } from '@/kit/http'
import type { Link } from '@/kit/pages'
import { library_info, singer_info, topic_info } from '@/types/endpoints'
import { htmlToText } from '@/utils/safeHtml'

interface SubjectQuery {
  topicId?: string
  starId?: string
  libraryId?: string
  person?: string
  isHot?: string
}

/** Header of the page, in the same format for topics, artists and records. */
interface SubjectHeader {
  picture?: string
  title: string
  subtitle?: string
  counts: { name: string; count: number }[]
  /** Link to the catalogue page. */
  link?: Link & { text: string }
}

const joinNames = ({ title, otherNames }: EntryTitle) => joinNonEmpty([title, ...otherNames], '/')
const totalCount = (count: number | string = 0) => ({ name: '总参与', count: Number(count) || 0 })

async function mapResponse<From, To>(
  request: Promise<Outcome<From>>,
  convert: (data: From) => To,
): Promise<Outcome<To>> {
  const response = await request
  return response.ok ? { ok: true, data: response.data && convert(response.data) } : response
}

/** Header and participant counts of the topic, artist or record that the page is about. */
export function useSubject({ topicId, starId, libraryId, person, isHot }: SubjectQuery) {
  const showsRecentOnly = isHot === '1'
  /** The server returns no participant count for an artist or record, so the ranking passes it in the link. */
  const participantCounts = person ? [totalCount(person)] : []

  function loadHeader(): Promise<Outcome<SubjectHeader>> {
    if (starId)
      return mapResponse(call('GET', singer_info, { id: starId }), (star) => ({
        picture: star.pic,
        title: joinNames(artistTitle(star)),
        subtitle: htmlToText(star.brief ?? ''),
        counts: participantCounts,
        link: { text: '艺人详情', to: 'library/artistDetail/index', query: { id: starId } },
      }))
    if (libraryId)
      return mapResponse(call('GET', library_info, { id: libraryId }), (record) => ({
        picture: record.pic,
        title: joinNames(recordTitle(record)),
        subtitle: htmlToText(record.brief ?? ''),
        counts: participantCounts,
        link: {
          text: '唱片详情',
          to: recordRoute(record),
          query: { id: libraryId },
        },
      }))
    return mapResponse(
      call('GET', topic_info, { id: topicId ?? '', dateType: showsRecentOnly ? 1 : undefined }),
      ({ title, subtitle, posterUrl, participantsNO, participantsAllNo }) => ({
        picture: posterUrl,
        title,
        subtitle,
        counts: showsRecentOnly
          ? [{ name: '近期参与', count: Number(participantsNO) || 0 }, totalCount(participantsAllNo)]
          : [totalCount(participantsNO)],
      }),
    )
  }
  const subject = useResource(loadHeader)

  /** Topics are reloaded because their participant counts change; artists and records are loaded once. */
  function load() {
    if (topicId || !subject.data) void subject.load()
  }
  return {
    subject,
    header: computed(() => subject.data),
    counts: computed(() => subject.data?.counts ?? participantCounts),
    /** Whether the topic, artist or record doesn't exist (any more). */
    isUnavailable: computed(() => subject.failureReason === 'refused' || subject.failureReason === 'none'),
    load,
  }
}
