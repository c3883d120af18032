import { expect, test } from 'vitest'
import { connect, openAppWith } from '../../../../tests/support/app'
import { config_get, params_value, protocol } from '@/types/endpoints'

test.each([
  ['服务协议', { isXieyi: 'true' }, protocol],
  ['用户协议', { title: '用户协议', isXieyi: 'true' }, protocol],
  ['申请成为合伙人协议', { title: '隐私政策', isGroup: 'true', isYinsi: 'true' }, config_get],
  ['隐私政策', { title: '隐私政策已经废止', isYinsi: 'true' }, params_value],
])(
  'titles the agreement %s correctly, whatever title the link contains, and loads its text on a retry',
  async (title, query, path) => {
    const connection = connect()
    const html = `<p>${title}的正文</p>`
    connection.network.responses[path] = path === config_get ? { Head_Agreement: html } : html
    connection.network.isDown = true
    const { app, readText } = await openAppWith(connection, 'mine/page/page', query)
    expect(readText()).toContain('加载失败')
    connection.network.isDown = false
    await app.find('.page:not(.covered) [role=alert] button').trigger('click')
    await connection.settled()
    expect(app.find('.page:not(.covered) h1').text()).toBe(title)
    expect(readText()).toContain(`${title}的正文`)
  },
)
