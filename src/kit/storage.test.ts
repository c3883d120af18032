import { expect, test, vi } from 'vitest'
import { connect, openAppWith } from '../../tests/support/app'
import { signedInUserId, completeSignIn } from './signIn'
import { getStorage, setStorage } from './storage'

const refuse = () => {
  throw new DOMException('no room')
}

test('keeps values in memory when storage is full, and never returns the outdated stored value', () => {
  const device = new Map([['prd_AUTH_TOKEN', '"of the user before"']])
  const full = {
    getItem: (name: string) => device.get(name),
    setItem: refuse,
    removeItem: (name: string) => device.delete(name),
  }
  vi.stubGlobal('localStorage', full)
  expect(getStorage('AUTH_TOKEN')).toBe('of the user before')
  setStorage('AUTH_TOKEN', 'of this user')
  expect(getStorage('AUTH_TOKEN')).toBe('of this user')
  expect(device.size).toBe(0)

  vi.stubGlobal('localStorage', { ...full, setItem: (name: string, text: string) => device.set(name, text) })
  setStorage('AUTH_TOKEN', 'of the next user')
  expect(getStorage('AUTH_TOKEN')).toBe('of the next user')
})

test('the app starts, signs in and shows the feed when storage is blocked', async () => {
  const line = connect()
  const forbidden = vi.spyOn(globalThis, 'localStorage', 'get').mockImplementation(refuse)
  const { app } = await openAppWith(line, 'pages/interactive/index')
  completeSignIn({ id: 1, token: 'user-13800000001' })
  expect(signedInUserId()).toBe(1)
  expect(app.findAll('article')).toHaveLength(3)
  forbidden.mockRestore()
})
