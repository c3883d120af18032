import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { INVALID_TOKEN } from '../server/apiError'
import { smsCodeFor } from '../server/users/accounts'
import { type Moment, MomentSortOrder, MomentType } from '../src/types/moments'
import { activePage, usePhone } from './support/browser'
import { callApi, requestSmsCode, tap } from './support/buyer'

const openPhone = usePhone()
const notificationBell = (phone: Page) => activePage(phone).getByRole('link', { name: '消息中心' })

test('comments on a post and on a question count as unread messages until the author opens them', async () => {
  const [author, reader] = ['13900000041', '13900000042']
  const authorPhone = await openPhone('#/pages/user/user', author)
  const readerPhone = await openPhone('', reader)
  const categoryId = '1'
  const comments = [
    { text: '第几版？', momentType: MomentType.post, tabNameAfterReading: '互动专区 1' },
    { text: '先洗再听', momentType: MomentType.question, tabNameAfterReading: '互动专区' },
  ]
  for (const { text, momentType } of comments) {
    const fields = { type: String(momentType), content: '<p>今晚放哪张</p>', treeId: categoryId }
    await callApi(authorPhone, author, '/api/v3/moments/save', fields)
    const listPath = `/api/v3/moments/list?type=${momentType}&orderType=${MomentSortOrder.latest}`
    const [moment] = await callApi<Moment[]>(authorPhone, author, listPath)
    await readerPhone.goto(`/#/office/detail/detail?contentId=${moment!.id}`)
    await tap(readerPhone, /说点什么吧|回答/)
    await activePage(readerPhone).getByRole('textbox').fill(text)
    await tap(readerPhone, '提交')
    await activePage(readerPhone).locator('.thread', { hasText: text }).waitFor()
  }

  await authorPhone.reload()
  await notificationBell(authorPhone).getByText('2').waitFor()
  await notificationBell(authorPhone).click()
  await activePage(authorPhone).getByRole('tab', { name: '互动专区 2' }).click()
  for (const { text, tabNameAfterReading } of comments) {
    await activePage(authorPhone).getByRole('link', { name: text }).click()
    await activePage(authorPhone).locator('.thread', { hasText: text }).waitFor()
    await authorPhone.goBack()
    await activePage(authorPhone).getByRole('tab', { name: tabNameAfterReading, exact: true }).waitFor()
  }
  await authorPhone.goBack()
  await notificationBell(authorPhone).getByText(/\d/).waitFor({ state: 'detached' })
})

async function submitSignInForm(phone: Page, mobile: string) {
  await activePage(phone).getByLabel('短信验证码').waitFor()
  await activePage(phone).getByLabel('手机号码').fill(mobile)
  await requestSmsCode(phone)
  await activePage(phone).getByLabel('短信验证码').fill(smsCodeFor(mobile))
  await activePage(phone).getByRole('checkbox').click()
  await tap(phone, '登录')
}
async function signIn(phone: Page, mobile: string) {
  await tap(phone, '点击登录')
  await submitSignInForm(phone, mobile)
  await activePage(phone).getByRole('link', { name: '个人资料' }).waitFor()
}
const readToken = (phone: Page) => phone.evaluate(() => JSON.parse(localStorage.prd_AUTH_TOKEN as string) as string)
async function signOut(phone: Page) {
  await activePage(phone).getByText('设置中心').click()
  await tap(phone, '退出登录')
  await phone.getByRole('button', { name: '确定' }).click()
  await activePage(phone).getByRole('button', { name: '点击登录' }).waitFor()
}

test("a user's profile is restored when they sign in again, and the next user of the phone sees none of it", async () => {
  const [user, nextUser] = ['13900000051', '13900000052']
  const phone = await openPhone('#/pages/user/user')
  await signIn(phone, user)
  const biography = () => activePage(phone).getByRole('textbox', { name: '请输入个人简介' })
  const openProfile = () => activePage(phone).getByRole('link', { name: '个人资料' }).click()
  const save = async () => {
    await tap(phone, '确定')
    await notificationBell(phone).waitFor()
  }
  await openProfile()
  await activePage(phone).getByLabel('昵称').fill('林中唱机')
  await biography().fill('只听冬天录的唱片')
  await save()

  await openProfile()
  const chooser = phone.waitForEvent('filechooser')
  await tap(phone, '头像')
  const picture = await activePage(phone).locator('.round-picture').screenshot()
  await (await chooser).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: picture })
  await tap(phone, '地区')
  await phone.getByRole('button', { name: '确认' }).click()
  await tap(phone, '喜欢的音乐类型')
  await phone.getByRole('button', { name: '爵士/Jazz' }).click()
  await phone.getByRole('button', { name: '确认' }).click()
  await biography().fill('')
  await save()
  await phone.reload()
  const expectSavedProfile = async () => {
    await openProfile()
    await activePage(phone).getByText('爵士/Jazz').waitFor()
    await activePage(phone).getByText('北京市').waitFor()
    expect((await biography().innerText()).trim()).toBe('')
    expect(await activePage(phone).locator('.round-picture img').getAttribute('src')).toContain('upload')
    await phone.goBack()
  }
  await expectSavedProfile()

  const token = await readToken(phone)
  await signOut(phone)
  const storedText = await phone.evaluate(() => JSON.stringify(localStorage))
  for (const personalData of [user, '林中唱机', token]) expect(storedText).not.toContain(personalData)
  const response = await phone.request.get('/api/user/info', { headers: { authorityToken: token } })
  expect(await response.json()).toMatchObject({ code: INVALID_TOKEN, data: null })
  await signIn(phone, nextUser)
  await activePage(phone).getByText('乐迷0052').waitFor()
  expect(await phone.locator('body').textContent()).not.toContain('林中唱机')

  await signOut(phone)
  await signIn(phone, user)
  await activePage(phone).getByText('林中唱机').waitFor()
  await expectSavedProfile()
})

test('a form keeps its input when its user signs in again after an expired session, but not for another user', async () => {
  const [user, otherUser] = ['13900000053', '13900000054']
  const phone = await openPhone('#/pages/user/user', user)
  await phone.evaluate(() => (location.hash = '#/prescription/drugUsers/index'))
  const idCardField = activePage(phone).getByLabel('身份证号')
  await activePage(phone).getByLabel('真实姓名').fill('林中')
  await activePage(phone).getByLabel('手机号码').fill(user)
  await idCardField.fill('11010519491231002X')
  await idCardField.blur()
  await activePage(phone).getByText('岁').waitFor()

  /** Ends the session on the server, so that saving the form opens the sign-in page, and signs in there. */
  const signInAfterExpiry = async (mobile: string) => {
    await phone.request.post('/api/logout', { headers: { authorityToken: await readToken(phone) } })
    await tap(phone, '保存')
    await submitSignInForm(phone, mobile)
    await idCardField.waitFor()
  }
  await signInAfterExpiry(user)
  expect(await idCardField.inputValue()).toBe('11010519491231002X')
  // Forms in other browser tabs must be cleared as well.
  const secondTab = await phone.context().newPage()
  await secondTab.goto('/#/mine/userinfo/userinfo')
  await activePage(secondTab).getByLabel('昵称').fill('林中唱机')
  await signInAfterExpiry(otherUser)
  await expect.poll(() => idCardField.inputValue()).toBe('')
  await expect.poll(() => activePage(secondTab).getByLabel('昵称').inputValue()).toBe('乐迷0054')
})

test("when a new user signs in through WeChat, all browser tabs are cleared of the previous user's input", async () => {
  const [staff, newUser] = ['13800000003', '13900000056']
  // The sign-in page offers WeChat on Android, if the server configuration has been stored.
  const firstTab = await openPhone('?platform=android#/merchant/search?searchValue=8899', staff, { configRes: '{}' })
  const secondTab = await firstTab.context().newPage()
  await secondTab.goto('/#/merchant/search?searchValue=8899')
  const searchBox = (tab: Page) => activePage(tab).getByPlaceholder(/客户手机号/)
  for (const tab of [firstTab, secondTab]) await activePage(tab).getByText('暂无数据').waitFor()
  // The session ends, and the next search in each tab opens the sign-in page.
  await firstTab.evaluate(() => {
    for (const key of ['userInfo', 'AUTH_TOKEN']) localStorage.removeItem(`prd_${key}`)
  })
  for (const tab of [secondTab, firstTab]) {
    await searchBox(tab).fill('7788')
    await searchBox(tab).press('Enter')
    await activePage(tab).getByLabel('短信验证码').waitFor()
  }

  await activePage(firstTab).getByRole('checkbox').click()
  await activePage(firstTab).getByRole('button', { name: '微信登录' }).click()
  await firstTab.getByRole('button', { name: '首次登录的新账号' }).click()
  await activePage(firstTab).getByRole('button', { name: '绑定并登录' }).waitFor()
  await activePage(firstTab).getByLabel('手机号码').fill(newUser)
  await requestSmsCode(firstTab)
  await activePage(firstTab).getByLabel('短信验证码').fill(smsCodeFor(newUser))
  await tap(firstTab, '绑定并登录')
  for (const tab of [firstTab, secondTab]) await expect.poll(() => searchBox(tab).inputValue()).toBe('')
})
