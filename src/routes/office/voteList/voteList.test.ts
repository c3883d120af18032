import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'
import { poll_list } from '@/types/endpoints'

test('polls are found by each letter, and lead to the post that carries them', async () => {
  const page = await openApp('office/voteList/voteList')
  page.line.answers[poll_list] = [{ id: 1, title: '彩胶好不好听', participantsNO: 96, momentsId: 12 }]
  await page.app.find('input').setValue('彩胶')
  await page.drawn()
  expect(page.sentTo(poll_list).map(({ fields }) => fields.search)).toEqual([undefined, '彩胶'])
  const row = page.app.find('.page:not(.covered) li a')
  expect([row.text(), row.attributes('href')]).toEqual(['1彩胶好不好听96参与', '#/office/detail/detail?contentId=12'])
  page.line.answers[poll_list] = []
  await page.app.find('input').setValue('彩胶？')
  await page.drawn()
  expect(page.text()).toContain('没有相关投票')
})

test('words whose answer got lost are searched for once more by the key of the keyboard', async () => {
  const page = await openApp('office/voteList/voteList')
  page.line.answers[poll_list] = new Response('', { status: 502 })
  await page.app.find('input').setValue('彩胶')
  await page.drawn()
  page.line.answers[poll_list] = [{ id: 1, title: '彩胶好不好听', participantsNO: 96, momentsId: 12 }]
  await page.app.find('.page:not(.covered) form').trigger('submit')
  await page.drawn()
  expect(page.app.findAll('.page:not(.covered) li')).toHaveLength(1)
})
