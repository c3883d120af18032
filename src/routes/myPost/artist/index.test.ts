import { expect, test } from 'vitest'
import { connect, openAppWith, signInUser } from '../../../../tests/support/app'
import { toast } from '../../../kit/toasts'
import { singer_save } from '../../../types/endpoints'

test('saves a cleared name as empty, and discards a name changed in a cancelled sheet', async () => {
  const connection = connect()
  signInUser('13800000002')
  const { press, app } = await openAppWith(connection, 'myPost/artist/index', {
    id: 501,
    isEdit: true,
    isUpdateEdit: true,
  })
  const nameInput = (label: string) => app.find(`input[placeholder="请填写${label}"]`)
  await press(/艺人名称/)
  await nameInput('艺人原名').setValue('别的名字')
  await press('取消')
  await press(/艺人名称/)
  await nameInput('艺人法定名称或本名').setValue('')
  await press('确认')

  // The first tap opens the sheet for describing the change.
  await press('提交修改')
  await app.find('textarea').setValue('本名有误')
  await press('确认')
  await press('提交修改')
  expect(toast.value?.message).toBe('修改成功')
  const { fields } = connection.requestsTo(singer_save)[0]!
  expect(fields).toMatchObject({ starName: '林雾', updateDescribe: '本名有误' })
  expect(fields.fieldList).toContainEqual(expect.objectContaining({ fieldKey: 'artist_real_name', fieldValue: '' }))
})
