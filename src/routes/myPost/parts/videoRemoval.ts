import { call } from '@/kit/http'
import type { MaterialVideo } from '@/types/catalogue'
import { material_delete } from '@/types/endpoints'
import type { Removal } from './useRemoval'

/** Videos are identified by `code` instead of `id`. */
export const videoRemoval = ({ code = '' }: MaterialVideo, confirmationText: string): Removal => ({
  confirmation: { title: '', content: confirmationText },
  send: () => call('POST', material_delete, { code }, { showLoading: true }),
  successMessage: '删除成功',
})
