import { expect, test } from 'vitest'
import * as api from './api'
import { globalData } from './globalData'
import * as login from './login'
import * as qqmap from './qqmap'
import * as request from './request'
import * as requestmessage from './requestmessage'
import * as route from './route'
import * as util from './util'

// Nothing in the app leans on these names, so nothing else notices when one of them goes.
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
])('%s offers all the names by which others know it', (_, door, names) =>
  expect(names.split(/\s+/).filter((name) => !(name in door))).toEqual([]),
)
