import { expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import * as api from './api'
import { globalData } from './globalData'
import * as login from './login'
import * as qqmap from './qqmap'
import * as request from './request'
import * as requestmessage from './requestmessage'
import * as route from './route'
import * as util from './util'

// The app itself doesn't use most of these names, so no other test fails when one is missing.
test.each<[string, object, string]>([
  [
    'request',
    request,
    `env public header tab getRequest postRequest putRequest putRequestJson deleteRequest postRequestLoding g p getToken
    uploadFile redirectIndex loadIng load setStorage getStorage removeStorage msg msgConfirm msgConfirmText alertMsg
    alertMsgs $showModal isLogin isLogins isAuth excludeSpecial silenceLogin scopeAddress getLocation payOrder paySuccess
    payAppOrder openMiniProgram getDictList getBehavior saveBehavior publicRequest musicTypeText musicStyleText regionText
    recordingLanguagesText versionInfoText versionInfoTexts`,
  ],
  [
    'api',
    api,
    'getMerchant initMerchant defaultMerchant locationShow dict_list singer_info singer_star order_sell_list',
  ],
  [
    'util',
    util,
    `formatTime transTime fomatTime getCurrentDateTiem captureTime getPreMonth dateDiff getDateDiff formatDayTimes
    formatTimes formatNumbers styleHintText splitLabel removeHtml convertUrlObj isMobile isPass isIosSys isAndroidSys
    throttle saveImage saveImageToPhotosAlbum isAuthWritePhotosAlbum toDecimal compareArr equalsObj isObject isArray`,
  ],
  [
    'route',
    route,
    `balancePay vipPay vip extendNew balance remainder balanceLogs getConfing addActivityRemind cancelActivityRemind share`,
  ],
  ['login', login, 'loginToNext jumpUrl'],
  ['qqmap', qqmap, 'initMap reverseGeocoder geocoder calculateDistance calculate'],
  [
    'requestmessage',
    requestmessage,
    `getsendTemplateId requestSubscribeByTypes recipel getSmTemplateId getSmTmplIds distribution appraisalResults
    bargainNotice selfRaising jisda remind refund`,
  ],
  [
    'globalData',
    globalData,
    'openPage navigateTo redirectTab switchTab reLaunchTo InitUpdateManager getCheckSessoin isIPhoneX',
  ],
])('%s provides every name that code outside the app uses', (_, module, names) =>
  expect(names.split(/\s+/).filter((name) => !(name in module))).toEqual([]),
)

test.each([
  ['confirms', true, 'yes'],
  ['cancels', false, 'no'],
])('a confirmation dialog calls the matching callback when the user %s', async (_, isConfirmed, expected) => {
  const calls: string[] = []
  const yes = () => void calls.push('yes')
  const no = () => void calls.push('no')
  void request.msgConfirm('确定删除吗？', yes, no)
  void request.msgConfirmText('确定删除吗？', '删除', yes, no)
  request.$showModal({ title: '温馨提示' }).then(yes, no)
  expect(dialogs.map((it) => [it.title, it.confirmText])).toEqual([
    ['提示', undefined],
    ['提示', '删除'],
    ['温馨提示', undefined],
  ])
  for (const dialog of dialogs.slice()) dialog.answer(isConfirmed)
  await vi.waitFor(() => expect(calls).toEqual([expected, expected, expected]))
})

test('an alert calls back without arguments when the user closes it', async () => {
  const onClosed = vi.fn<(...args: unknown[]) => void>()
  request.alertMsg('已提交', onClosed)
  expect(dialogs[0]).toMatchObject({ title: '提示', content: '已提交', showCancel: false })
  dialogs[0]!.answer(false)
  const noArguments: unknown[] = []
  await vi.waitFor(() => expect(onClosed.mock.calls).toEqual([noArguments]))
})
