import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { Moment } from '../src/types/moments'
import { activePage, usePhone } from './support/browser'
import { callApi, requestCode, tap } from './support/buyer'

const openPhone = usePhone()
const notificationBell = (phone: Page) => activePage(phone).getByRole('link', { name: '消息中心' })

test('comments on a post and a question count as unread messages until the author opens their threads', async () => {
  const [author, reader] = ['13900000041', '13900000042']
  const phone = await openPhone('#/pages/user/user', author)
  const readerPhone = await openPhone('', reader)
  const comments = ['第几版？', '先洗再听']
  for (const [index, text] of comments.entries()) {
    const type = String(index + 1)
    await callApi(phone, author, '/api/v3/moments/save', { type, content: '<p>今晚放哪张</p>', treeId: '1' })
    const [post] = await callApi<Moment[]>(phone, author, `/api/v3/moments/list?type=${type}&orderType=12`)
    await readerPhone.goto(`/#/office/detail/detail?contentId=${post!.id}`)
    await tap(readerPhone, /说点什么吧|回答/)
    await activePage(readerPhone).getByRole('textbox').fill(text)
    await tap(readerPhone, '提交')
    await activePage(readerPhone).locator('.thread', { hasText: text }).waitFor()
  }

  await phone.reload()
  await notificationBell(phone).getByText('2').waitFor()
  await notificationBell(phone).click()
  await activePage(phone).getByRole('tab', { name: '互动专区 2' }).click()
  for (const [index, text] of comments.entries()) {
    await activePage(phone).getByRole('link', { name: text }).click()
    await activePage(phone).locator('.thread', { hasText: text }).waitFor()
    await phone.goBack()
    await activePage(phone)
      .getByRole('tab', { name: index ? '互动专区' : '互动专区 1', exact: true })
      .waitFor()
  }
  await phone.goBack()
  await notificationBell(phone).getByText(/\d/).waitFor({ state: 'detached' })
})

async function fillSignIn(phone: Page, mobile: string) {
  await activePage(phone).getByLabel('短信验证码').waitFor()
  await activePage(phone).getByLabel('手机号码').fill(mobile)
  await requestCode(phone)
  await activePage(phone).getByLabel('短信验证码').fill(mobile.slice(-6))
  await activePage(phone).getByRole('checkbox').click()
  await tap(phone, '登录')
}
async function signIn(phone: Page, mobile: string) {
  await tap(phone, '点击登录')
  await fillSignIn(phone, mobile)
  await activePage(phone).getByRole('link', { name: '个人资料' }).waitFor()
}
async function signOut(phone: Page) {
  await activePage(phone).getByText('设置中心').click()
  await tap(phone, '退出登录')
  await phone.getByRole('button', { name: '确定' }).click()
  await activePage(phone).getByRole('button', { name: '点击登录' }).waitFor()
}

test("a profile is restored after signing in again, and the phone's next user sees none of it", async () => {
  const [first, second] = ['13900000051', '13900000052']
  const phone = await openPhone('#/pages/user/user')
  await signIn(phone, first)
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

  const token = await phone.evaluate(() => JSON.parse(localStorage.prd_AUTH_TOKEN as string) as string)
  await signOut(phone)
  const stored = await phone.evaluate(() => JSON.stringify(localStorage))
  for (const personalData of [first, '林中唱机', token]) expect(stored).not.toContain(personalData)
  const response = await phone.request.get('/api/user/info', { headers: { authorityToken: token } })
  expect(await response.json()).toMatchObject({ code: 10020, data: null })
  await signIn(phone, second)
  await activePage(phone).getByText('乐迷0052').waitFor()
  expect(await phone.locator('body').textContent()).not.toContain('林中唱机')

  await signOut(phone)
  await signIn(phone, first)
  await activePage(phone).getByText('林中唱机').waitFor()
  await expectSavedProfile()
})

test('a form keeps its input when the same user signs in again, and is cleared when another user does', async () => {
  const [first, second] = ['13900000053', '13900000054']
  const phone = await openPhone('#/pages/user/user', first)
  await phone.evaluate(() => (location.hash = '#/prescription/drugUsers/index'))
  const idCardField = activePage(phone).getByLabel('身份证号')
  await activePage(phone).getByLabel('真实姓名').fill('林中')
  await activePage(phone).getByLabel('手机号码').fill(first)
  await idCardField.fill('11010519491231002X')
  await idCardField.blur()
  await activePage(phone).getByText('岁').waitFor()

  const signInAgain = async (mobile: string) => {
    const token = await phone.evaluate(() => JSON.parse(localStorage.prd_AUTH_TOKEN as string) as string)
    await phone.request.post('/api/logout', { headers: { authorityToken: token } })
    await tap(phone, '保存')
    await fillSignIn(phone, mobile)
    await idCardField.waitFor()
  }
  await signInAgain(first)
  expect(await idCardField.inputValue()).toBe('11010519491231002X')
  const secondTab = await phone.context().newPage()
  await secondTab.goto('/#/mine/userinfo/userinfo')
  await activePage(secondTab).getByLabel('昵称').fill('林中唱机')
  await signInAgain(second)
  await expect.poll(() => idCardField.inputValue()).toBe('')
  await expect.poll(() => activePage(secondTab).getByLabel('昵称').inputValue()).toBe('乐迷0054')
})

test("after signing in with a new account, all tabs return to their page without the previous user's input", async () => {
  const [staff, newcomer] = ['13800000003', '13900000056']
  const phone = await openPhone('?platform=android#/merchant/search?searchValue=8899', staff, { configRes: '{}' })
  const searchBox = (tab: Page) => activePage(tab).getByPlaceholder(/客户手机号/)
  const tab = await phone.context().newPage()
  await tab.goto('/#/merchant/search?searchValue=8899')
  for (const page of [phone, tab]) await activePage(page).getByText('暂无数据').waitFor()
  await phone.evaluate(() => {
    for (const key of ['userInfo', 'AUTH_TOKEN']) localStorage.removeItem(`prd_${key}`)
  })
  for (const page of [tab, phone]) {
    await searchBox(page).fill('7788')
    await searchBox(page).press('Enter')
    await activePage(page).getByLabel('短信验证码').waitFor()
  }

  await activePage(phone).getByRole('checkbox').click()
  await activePage(phone).getByRole('button', { name: '微信登录' }).click()
  await phone.getByRole('button', { name: /新/ }).click()
  await activePage(phone).getByRole('button', { name: '绑定并登录' }).waitFor()
  await activePage(phone).getByLabel('手机号码').fill(newcomer)
  await requestCode(phone)
  await activePage(phone).getByLabel('短信验证码').fill(newcomer.slice(-6))
  await tap(phone, '绑定并登录')
  for (const each of [phone, tab]) await expect.poll(() => searchBox(each).inputValue()).toBe('')
})
