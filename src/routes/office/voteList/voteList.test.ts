import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { poll_list } from '@/types/endpoints'

test('searches polls as the user types, and links each poll to its post', async () => {
  const page = await openApp('office/voteList/voteList')
  page.network.responses[poll_list] = [{ id: 1, title: '彩胶好不好听', participantsNO: 96, momentsId: 12 }]
  await page.app.find('input').setValue('彩胶')
  await page.rendered()
  expect(page.requestsTo(poll_list).map(({ fields }) => fields.search)).toEqual([undefined, '彩胶'])
  const row = page.app.find('.page:not(.covered) li a')
  expect([row.text(), row.attributes('href')]).toEqual(['1彩胶好不好听96参与', '#/office/detail/detail?contentId=12'])
  page.network.responses[poll_list] = []
  await page.app.find('input').setValue('彩胶？')
  await page.rendered()
  expect(page.readText()).toContain('没有相关投票')
})

test('submitting the search field repeats a failed search', async () => {
  const page = await openApp('office/voteList/voteList')
  page.network.responses[poll_list] = new Response('', { status: 502 })
  await page.app.find('input').setValue('彩胶')
  await page.rendered()
  page.network.responses[poll_list] = [{ id: 1, title: '彩胶好不好听', participantsNO: 96, momentsId: 12 }]
  await page.app.find('.page:not(.covered) form').trigger('submit')
  await page.rendered()
  expect(page.app.findAll('.page:not(.covered) li')).toHaveLength(1)
})
