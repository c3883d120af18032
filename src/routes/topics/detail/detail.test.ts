import { expect, test } from 'vitest'
import { connect, openAppWith } from '../../../../tests/support/app'
import { announceNewPost } from '@/community/momentState'
import { goBack, openPage } from '@/kit/pages'
import { moments_page, topic_info } from '@/types/endpoints'
import { MomentSortOrder, MomentType } from '@/types/moments'

test.each([
  ['a hot topic', { topicId: 1, isHot: 1 }, { dialogueId: 1, dateType: 1 }, /近期参与\d+总参与\d+/],
  ['a topic', { topicId: 1 }, { dialogueId: 1 }, /^总参与\d+$/],
  ['an artist', { starId: 501, person: 12 }, { starId: 501 }, /总参与12艺人详情/],
  ['a record', { libraryId: 1 }, { libraryId: 1 }, /^唱片详情/],
])(
  'shows posts about %s; returning to the page keeps the tab, or shows the newest posts if the user has posted',
  async (_, query, subjectFields, counts) => {
    const connection = connect()
    const page = await openAppWith(connection, 'topics/detail/detail', query)
    expect(page.app.find('.byline').text()).toMatch(counts)
    const lastQuery = () => connection.requestsTo(moments_page).at(-1)!.fields
    const expectedQuery = (fields: Record<string, number>) =>
      Object.fromEntries(
        Object.entries({ page: 1, limit: 3, ...fields, ...subjectFields }).map(([name, it]) => [name, String(it)]),
      )
    const { post, question } = MomentType
    const { mixed, newest, latest } = MomentSortOrder
    expect(lastQuery()).toEqual(expectedQuery({ type: post, orderType: mixed, isWeight: 1 }))
    await page.press('提问')
    expect(lastQuery()).toEqual(expectedQuery({ type: question, orderType: latest }))
    async function leaveAndComeBack() {
      openPage('library/year/index')
      await connection.settled()
      goBack()
      await connection.settled()
      return lastQuery()
    }
    expect(await leaveAndComeBack()).toEqual(expectedQuery({ type: question, orderType: latest }))
    announceNewPost(post)
    expect(await leaveAndComeBack()).toEqual(expectedQuery({ type: post, orderType: newest }))
    // Topics are loaded again on each return, because their participant counts change.
    expect(connection.requestsTo(topic_info)).toHaveLength('topicId' in query ? 3 : 0)
  },
)
