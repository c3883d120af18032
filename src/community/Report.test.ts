import { expect, test, vi } from 'vitest'
import { showWidget } from '../../tests/support/widget'
import { dialogs } from '@/kit/dialogs'
import { toast } from '@/kit/toasts'
import { dict_list, form_message } from '@/types/endpoints'
import Report from './Report.vue'

test('requires a type and a text, keeps them if the server rejects the report, and closes once it is accepted', async () => {
  const sheet = await showWidget(Report, { momentsId: '7' })
  await sheet.press('提交')
  expect(toast.value?.message).toBe('请选择举报类型')
  await sheet.press('虚假信息')
  await sheet.press('提交')
  expect(toast.value?.message).toBe('请填写举报描述')

  await sheet.fill('举报描述', '图片不是本人拍摄的')
  sheet.network.responses[form_message] = Response.json({ code: 500, msg: '系统繁忙', data: null })
  await sheet.press('提交')
  expect(toast.value?.message).toBe('系统繁忙')
  expect(sheet.events()).toEqual([])

  delete sheet.network.responses[form_message]
  await sheet.press('提交')
  await vi.waitUntil(() => sheet.events().includes('cancelPop'))
  expect(sheet.requestsTo(form_message)[1]!.fields).toEqual({
    formType: '虚假信息',
    type: 4,
    brief: '图片不是本人拍摄的',
    momentsId: '7',
  })
  expect(dialogs.map((it) => it.content)).toEqual(['投诉举报已提交，我们将尽快处理'])
  expect(sheet.requestsTo(dict_list)).toHaveLength(1)
})
