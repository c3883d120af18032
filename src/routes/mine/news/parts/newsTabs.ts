import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { api_moments_newCount, fabulous_seeFabulousCount } from '@/types/endpoints'
import { CommentSection, type UnreadMessageCounts } from '@/types/userCentre'
import { countUnreadNotices, editNoticeTypes, waitForMarkAsRead } from '@/users/notices'

/**
 * Content of a list: comments in one section, messages on the user's articles (`isNews`) or products (`isProduct`), or
 * reviews of catalogue edits.
 */
type NewsKind = CommentSection | keyof UnreadMessageCounts | 'edits'
interface NewsFilter {
  name: string
  kind: NewsKind
}

/** If a tab has several lists, their names are shown as filters. */
export const newsTabs: { name: string; filters: NewsFilter[] }[] = [
  { name: '个人文章留言', filters: [{ name: '', kind: 'isNews' }] },
  {
    name: '首页留言评论',
    filters: [
      { name: '音乐资讯', kind: CommentSection.musicNews },
      { name: '排行榜', kind: CommentSection.rankings },
      { name: '深度探索', kind: CommentSection.exploration },
      { name: '唱片日历', kind: CommentSection.calendar },
    ],
  },
  { name: '唱片库修改', filters: [{ name: '', kind: 'edits' }] },
  { name: '互动专区', filters: [{ name: '', kind: CommentSection.community }] },
  {
    name: '商城',
    filters: [
      { name: '求购专区', kind: CommentSection.wanted },
      { name: '买家留言', kind: 'isProduct' },
      { name: '卖家留言', kind: CommentSection.goods },
    ],
  },
]

export function useUnreadCounts() {
  /** Unread messages on the user's articles and products. */
  const wzspCount = useResource(() => call('GET', api_moments_newCount), { isNews: 0, isProduct: 0 })
  /** Unread comments by section. */
  const msgCount = useResource(() => call('GET', fabulous_seeFabulousCount), {})
  /** Unread review results of catalogue edits. */
  const auditCount = useResource(() => countUnreadNotices(editNoticeTypes))

  async function load() {
    await waitForMarkAsRead()
    if ((await wzspCount.load()) && (await msgCount.load())) await auditCount.load()
  }
  function countOf({ kind }: NewsFilter): number {
    if (kind === 'edits') return auditCount.data ?? 0
    // `msgCount` has keys such as `3_13`, with the number of the section.
    const count = typeof kind === 'number' ? msgCount.data?.[`3_${kind}`] : wzspCount.data?.[kind]
    return Number(count ?? 0)
  }
  const sumOf = (filters: NewsFilter[]) => filters.reduce((sum, it) => sum + countOf(it), 0)
  return { load, countOf, sumOf }
}
