import { expect, test, vi } from 'vitest'
import { connect, openAppWith } from '../../tests/support/app'
import { signedInUserId, completeSignIn } from './signIn'
import { getStorage, setStorage } from './storage'

const throwError = () => {
  throw new DOMException('no room')
}

test('keeps values in memory when storage is full, and never returns the outdated stored value', () => {
  const storedTexts = new Map([['prd_AUTH_TOKEN', '"of the user before"']])
  const fullStorage = {
    getItem: (name: string) => storedTexts.get(name),
    setItem: throwError,
    removeItem: (name: string) => storedTexts.delete(name),
  }
  vi.stubGlobal('localStorage', fullStorage)
  expect(getStorage('AUTH_TOKEN')).toBe('of the user before')
  setStorage('AUTH_TOKEN', 'of this user')
  expect(getStorage('AUTH_TOKEN')).toBe('of this user')
  expect(storedTexts.size).toBe(0)

  vi.stubGlobal('localStorage', {
    ...fullStorage,
    setItem: (name: string, text: string) => storedTexts.set(name, text),
  })
  setStorage('AUTH_TOKEN', 'of the next user')
  expect(getStorage('AUTH_TOKEN')).toBe('of the next user')
})

test('the app starts, signs in and shows the feed when storage is blocked', async () => {
  const connection = connect()
  const blockedStorage = vi.spyOn(globalThis, 'localStorage', 'get').mockImplementation(throwError)
  const { app } = await openAppWith(connection, 'pages/interactive/index')
  completeSignIn({ id: 1, token: 'user-13800000001' })
  expect(signedInUserId()).toBe(1)
  expect(app.findAll('article')).toHaveLength(3)
  blockedStorage.mockRestore()
})
