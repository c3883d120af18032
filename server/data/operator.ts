import type { AboutRecord, ServerConfig } from '../../src/types/config'

export const serverConfig: ServerConfig = {
  Many_Store: '0',
  CONFIG_PROJECT_TITLE: 'Varnolo',
  CONFIG_PROJECT_LOGO: '/pictures/static/vesko/default.png',
  is_show_create_btn: 1,
  iosPassed: 1,
}

export const aboutRecord: AboutRecord = {
  logo: '/pictures/static/vesko/default.png',
  name: 'Varnolo',
  hotLine: '400-000-0000',
  aboutAs: '<p>为唱片爱好者而做：一起整理唱片目录，分享听感，买到喜欢的版本。</p>',
  recordNumber: '示例备案号 00000000',
}

export const userAgreement = '<h2>服务协议</h2>'
export const privacyPolicy = '<h2>隐私政策</h2>'
