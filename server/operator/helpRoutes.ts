import { feedback_save, help_center, help_detail, help_detail_v2 } from '../../src/types/endpoints'
import type { Endpoints } from '../answer'
import { Refusal } from '../refusal'
import { codedTexts, helpTexts } from './help'

export function helpRoutes({ get, post }: Endpoints) {
  get(help_center, () => helpTexts.map(({ id, name }) => ({ id, name })))
  get(help_detail, (asked) => helpTexts.find(({ id }) => String(id) === asked.text('id'))?.text ?? null)
  get(help_detail_v2, (asked) => codedTexts.find(({ code }) => code === asked.text('code')) ?? null)
  post(feedback_save, (asked) => {
    if (!asked.text('text')) throw new Refusal('请填写内容')
    return null
  })
}
