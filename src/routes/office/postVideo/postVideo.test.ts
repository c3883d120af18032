import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { dialogs } from '../../../kit/dialogs'
import { toast } from '../../../kit/toasts'
import { activePage } from '../../../kit/pages'
import { VideoType } from '../../../types/catalogue'
import { ContentReviewState } from '../../../types/contributions'
import { material_save } from '../../../types/endpoints'

async function openForm(query: { code?: string }) {
  const connection = connect()
  signInUser()
  return {
    ...connection,
    ...(await openAppWith(connection, 'office/postVideo/index', { recordLibraryId: 4, ...query })),
  }
}

test('editing the title of a video submits its other fields unchanged', async () => {
  const { app, press, settled, requestsTo } = await openForm({ code: 'video-own-1' })
  await app.find('textarea').setValue('一镜到底，重新剪过')
  await press('确认发布')
  expect(requestsTo(material_save).map(({ fields }) => fields)).toMatchObject([
    {
      code: 'video-own-1',
      title: '一镜到底，重新剪过',
      text: '/partner/vod/turntable.mp4',
      params: { videoId: 'sample-9001', videoType: VideoType.landscape, recordLibraryId: '4' },
      rootCode: 'video',
      state: ContentReviewState.waiting,
    },
  ])
  dialogs[0]!.answer(true)
  await settled()
  expect(activePage.value?.route).not.toBe('office/postVideo/index')
})

test('a video without a title or without a file is not submitted', async () => {
  const { app, press, requestsTo } = await openForm({})
  await press('确认发布')
  expect(toast.value?.message).toBe('请输入视频标题')
  await app.find('textarea').setValue('第一面')
  await press('确认发布')
  expect([toast.value?.message, requestsTo(material_save)]).toEqual(['请上传视频', []])
})
