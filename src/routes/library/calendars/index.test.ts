import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { dialogs } from '@/kit/dialogs'
import { activePage, goBack } from '@/kit/pages'
import { news_calendar, news_list } from '@/types/endpoints'

test('a tap on a day shows its releases, with tabs for the whole week; if there are none, the user can publish an article', async () => {
  const server = connect()
  signInUser()
  server.network.responses[news_calendar] = [
    { dataTime: '2024-12-30', count: 0, isDay: false },
    { dataTime: '2024-12-31', count: 1, isDay: false },
  ]
  const calendar = await openAppWith(server, 'library/calendars/index')
  await calendar.press('30')
  dialogs[0]!.answer(true)
  await calendar.rendered()
  expect(activePage.value).toMatchObject({
    route: 'myPost/article/index',
    query: { type: '1', dateTime: '2024-12-30' },
  })

  goBack()
  await calendar.rendered()
  await calendar.press('31')
  expect(activePage.value!.route).toBe('library/calendar/index')
  expect(calendar.readText()).toContain('2024年12月')
  // The week of this day ends in the next year.
  await calendar.press('星期日05')
  expect(server.requestsTo(news_list).at(-1)!.fields).toMatchObject({
    releaseStartTime: '2025-01-05',
    releaseEndTime: '2025-01-05 23:59:59',
  })
  expect(calendar.readText()).toContain('2024年12月')
  await calendar.press('发布信息')
  expect(activePage.value!.query).toEqual({ type: '1', dateTime: '2025-01-05' })
})
