import { computed } from 'vue'
import { artistTitle, recordTitle, type RecordTitle } from '@/catalogue/recordNames'
import { recordPage } from '@/catalogue/recordPage'
import { joined } from '@/catalogue/entryTexts'
import { useAnswer } from '@/kit/answer'
import { call, type Outcome } from '@/kit/http'
import type { Link } from '@/kit/pages'
import { library_info, singer_info, topic_info } from '@/types/endpoints'
import { wordsOf } from '@/utils/safeHtml'

interface Opened {
  topicId?: string
  starId?: string
  libraryId?: string
  person?: string
  isHot?: string
}

/** Header of the page, in the same format for topics, artists and records. */
interface Head {
  picture?: string
  title: string
  subtitle?: string
  counts: { name: string; count: number }[]
  /** Link to the catalogue page. */
  link?: Link & { text: string }
}

const named = ({ title, others }: RecordTitle) => joined([title, ...others], '/')
const total = (count: number | string = 0) => ({ name: '总参与', count: Number(count) || 0 })

async function mapped<From, To>(asked: Promise<Outcome<From>>, into: (found: From) => To): Promise<Outcome<To>> {
  const answer = await asked
  return answer.ok ? { ok: true, data: answer.data && into(answer.data) } : answer
}

export function useSubject({ topicId, starId, libraryId, person, isHot }: Opened) {
  const isRecent = isHot === '1'
  /** The participant count of an artist or record is only known from the page that links here. */
  const participants = person ? [total(person)] : []

  function ask(): Promise<Outcome<Head>> {
    if (starId)
      return mapped(call('GET', singer_info, { id: starId }), (star) => ({
        picture: star.pic,
        title: named(artistTitle(star)),
        subtitle: wordsOf(star.brief ?? ''),
        counts: participants,
        link: { text: '艺人详情', to: 'library/artistDetail/index', query: { id: starId } },
      }))
    if (libraryId)
      return mapped(call('GET', library_info, { id: libraryId }), (record) => ({
        picture: record.pic,
        title: named(recordTitle(record)),
        subtitle: wordsOf(record.brief ?? ''),
        counts: participants,
        link: {
          text: '唱片详情',
          to: recordPage(record),
          query: { id: libraryId },
        },
      }))
    return mapped(
      call('GET', topic_info, { id: topicId ?? '', dateType: isRecent ? 1 : undefined }),
      ({ title, subtitle, posterUrl, participantsNO, participantsAllNo }) => ({
        picture: posterUrl,
        title,
        subtitle,
        counts: isRecent
          ? [{ name: '近期参与', count: Number(participantsNO) || 0 }, total(participantsAllNo)]
          : [total(participantsNO)],
      }),
    )
  }
  const subject = useAnswer(ask)

  /** Topics are reloaded because their participant counts change; artists and records are loaded once. */
  const load = () => void ((topicId || !subject.data) && subject.load())
  return {
    subject,
    head: computed(() => subject.data),
    counts: computed(() => subject.data?.counts ?? participants),
    /**
     * The subject doesn't exist or has been deleted. The page then shows no feed, unless the header was loaded before.
     */
    isGone: computed(() => subject.missing === 'refused' || subject.missing === 'none'),
    load,
  }
}
