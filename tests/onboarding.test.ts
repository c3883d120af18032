import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { CertificationType } from '../src/types/certification'
import { activePage, retryUntilVisible, usePhone, visit } from './support/browser'
import { tap } from './support/buyer'
import { uploadPhoto } from './support/uploadPhoto'

const openPhone = usePhone()
const SETTINGS = '#/mine/set/index'
/** The stand-in server's reviews reject applications with this phone number. */
const REJECTED_PHONE = '13900000000'
const field = (phone: Page, label: string) => activePage(phone).getByLabel(label)
const waitForText = (phone: Page, text: string) => phone.getByText(text).first().waitFor()

/** Fills in the fields with these labels. */
async function fill(phone: Page, values: Record<string, string>) {
  for (const [label, value] of Object.entries(values)) {
    await field(phone, label).first().waitFor()
    for (const input of await field(phone, label).all()) await input.fill(value)
  }
}
/** Reloads the settings until a row shows the result of a review, which takes a few seconds. Returns the row. */
async function waitForReview(phone: Page, rowName: RegExp, result: string): Promise<Locator> {
  const row = activePage(phone).getByRole('button', { name: rowName })
  await retryUntilVisible(() => visit(phone, SETTINGS), row.filter({ hasText: result }))
  return row
}

test('a new seller applies for payouts and for payment splitting, and corrects both after a rejection', async () => {
  const phone = await openPhone('#/supplier/information/index', '13900000321')
  await fill(phone, { 商家名称: '慢转唱片', 收件人: '许晚', 联系电话: '13900000321', 退货地址: '小河直街 26 号' })
  await tap(phone, '提交')
  await waitForText(phone, '信息保存成功，请耐心等待审核')

  await (await waitForReview(phone, /商家信息/, '待完善')).click()
  await fill(phone, { 姓名: '许晚', 联系人手机号: REJECTED_PHONE, 邮箱: 'xu@example.com' })
  await tap(phone, '下一步')
  await tap(phone, /商户类型/)
  await tap(phone, '音像制品')
  await tap(phone, '确定')
  await fill(phone, { 注册名称: '慢转唱片工作室', 详细地址: '小河直街 26 号 3 幢' })
  await tap(phone, /经营地区/)
  await tap(phone, '确认')
  for (const photoLabel of [
    '身份证人像面',
    '身份证国徽面',
    '营业执照',
    '收银台照片',
    '商户门头照',
    '商铺内部照片',
    /^点击上传$/,
  ])
    await uploadPhoto(phone, photoLabel)
  // The id number has been read from the photo of the id card.
  await expect.poll(() => activePage(phone).locator('.data-list').first().innerText()).toMatch(/\d{17}/)
  await tap(phone, '下一步')
  await waitForText(phone, '账户类型')
  // Back navigation returns to the previous step and keeps the input.
  await phone.goBack()
  await tap(phone, '下一步')
  await tap(phone, '请选择省')
  await tap(phone, '浙江省')
  await tap(phone, '请选择地区')
  await tap(phone, '杭州')
  await tap(phone, /开户银行/)
  await tap(phone, /招商银行/)
  await uploadPhoto(phone, '拍照上传银行卡信息')
  await expect.poll(() => field(phone, '银行卡号').inputValue()).toMatch(/^\d{16}$/)
  // An unreadable photo must clear the data recognised in the previous one.
  await Promise.all([waitForText(phone, '未能识别照片，请手动填写'), uploadPhoto(phone, '银行卡', 'unreadable.png')])
  expect(await field(phone, '银行卡号').inputValue()).toBe('')
  await fill(phone, { 银行卡号: '6225880012345678', 户名: '许晚', 预留手机号: '13900000321' })
  await tap(phone, '提交审核')
  await waitForText(phone, '信息保存成功，请耐心等待审核')

  await (await waitForReview(phone, /商家信息/, '审核失败')).click()
  await waitForText(phone, '原因：联系人手机号未通过核验')
  await fill(phone, { 联系人手机号: '13900000321' })
  await tap(phone, '下一步')
  await tap(phone, '下一步')
  expect(await field(phone, '银行卡号').inputValue()).toBe('6225880012345678')
  await tap(phone, '提交审核')
  await waitForText(phone, '信息保存成功，请耐心等待审核')
  await waitForReview(phone, /商家信息/, '已进件')

  const openSplitApplication = async () => {
    await visit(phone, SETTINGS)
    await tap(phone, /分账信息\s*未开通/)
  }
  await retryUntilVisible(openSplitApplication, activePage(phone).locator('.nav', { hasText: '开通分账' }))
  await fill(phone, { 联系手机号: REJECTED_PHONE })
  await uploadPhoto(phone, /^点击上传$/)
  await tap(phone, '提交')
  await waitForText(phone, '分账申请成功')
  await (await waitForReview(phone, /分账信息/, '审核失败')).click()
  await waitForText(phone, '原因：联系手机号与开户信息不符')
  await activePage(phone).getByRole('button', { name: '查看图片 1' }).waitFor()
  await fill(phone, { 联系手机号: '13900000321' })
  await tap(phone, '提交')
  await waitForText(phone, '分账申请成功')
  await waitForReview(phone, /分账信息/, '已开通')
})

test('the owner of a record shop applies for its badge, sees why it is rejected, and corrects the application', async () => {
  const formLink = `#/auth/auth/index?type=${CertificationType.shop}`
  const phone = await openPhone(formLink, '13900000322')
  const waitForReviewText = (text: string) =>
    retryUntilVisible(() => visit(phone, formLink), activePage(phone).getByText(text))
  await fill(phone, { 姓名: '许晚', 联系电话: REJECTED_PHONE, 联系邮箱: 'xu@example.com' })
  await tap(phone, /经营地址/)
  await tap(phone, /苏河旧货市场/)
  await uploadPhoto(phone, '点击上传企业经营许可证')
  await uploadPhoto(phone, '上传身份证明或工作证件')
  // Both photos have replaced their upload buttons.
  await expect.poll(() => activePage(phone).getByText('上传').count()).toBe(0)
  await tap(phone, '提交审核')
  await phone.getByRole('dialog').getByRole('button', { name: '我知道了' }).click()

  await waitForReviewText('原因：联系电话无法接通')
  expect(await field(phone, '联系邮箱').inputValue()).toBe('xu@example.com')
  await fill(phone, { 联系电话: '13900000322' })
  await tap(phone, '提交审核')
  await phone.getByRole('dialog').getByRole('button', { name: '我知道了' }).click()
  await waitForReviewText('认证成功')
  await phone.goto('/#/pages/user/user')
  await activePage(phone).getByText('实体唱片店').waitFor()
})
