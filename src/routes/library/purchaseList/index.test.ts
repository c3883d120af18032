import { expect, test } from 'vitest'
import { openApp, signInUser } from '../../../../tests/support/app'
import { callServer } from '../../../../tests/support/server'
import { goBack, openPage } from '@/kit/pages'
import { news_list, news_save } from '@/types/endpoints'
import { NewsKind, WantedType } from '@/types/news'

test('shows a new wanted post in the list when its author returns from the form', async () => {
  const { readText, rendered } = await openApp('library/purchaseList/index', { purchaseType: WantedType.record })
  signInUser()
  openPage('myPost/article/index', { type: NewsKind.wanted, purchaseType: WantedType.record })
  await rendered()
  const wantedPost = { type: NewsKind.wanted, purchaseType: WantedType.record, idealPrice: '300' }
  await callServer('POST', news_save, {
    ...wantedPost,
    title: '求一张首版',
    pic: '',
    details: '<p>品相好</p>',
    isAnonymous: 0,
  })
  goBack()
  await rendered()
  expect(readText()).toContain('求一张首版')
})

test.each([
  { goods: '唱片', purchaseType: WantedType.record, requestCount: 1 },
  { goods: '周边', purchaseType: WantedType.merchandise, requestCount: 2 },
])(
  'tapping "全部" while it is selected reloads posts for merchandise, but not for records: $requestCount requests for $goods',
  async ({ purchaseType, requestCount }) => {
    const { press, requestsTo } = await openApp('library/purchaseList/index', { purchaseType })
    await press('全部')
    expect(requestsTo(news_list)).toHaveLength(requestCount)
  },
)
