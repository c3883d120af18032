import { expect, test } from 'vitest'
import { connect, openAppWith } from '../../tests/support/app'
import { code_params } from '@/types/endpoints'

test.each([
  ['product/detail/detail', '该商品不存在，或暂时无法显示'],
  ['integralshop/detail/detail', '该商品不存在，或暂时无法显示'],
  ['activity/seckillDetails/seckillDetails', '活动不存在'],
  ['pages/liveMiddle/liveMiddle', '该直播间不存在'],
])(
  '%s offers a retry if the program code gets no response, but not if the code has expired',
  async (route, message) => {
    const connection = connect()
    connection.network.responses[code_params] = new Response('', { status: 502 })
    const page = await openAppWith(connection, route, { scene: 'expired' })
    expect(page.readText()).not.toContain(message)
    delete connection.network.responses[code_params]
    await page.press('重试')
    expect(page.readText()).toContain(message)
    expect(page.readText()).not.toContain('重试')
  },
)
