import { expect, test } from 'vitest'
import { usePhone } from './support/browser'

const openPhone = usePhone()

test('the app starts', async () => {
  const phone = await openPhone()
  await phone.getByRole('button', { name: '首页' }).waitFor()
  expect(await phone.title()).toBe('Varnolo')
})
