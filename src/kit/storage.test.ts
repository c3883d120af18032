import { expect, test, vi } from 'vitest'
import { connect, openAppWith } from '../../tests/support/app'
import { signedInUserId, completeSignIn } from './signIn'
import { getStorage, setStorage } from './storage'

const throwStorageError = () => {
  throw new DOMException('storage is full or disabled')
}

test('a value that no longer fits into the storage is kept in memory, and replaces the old one', () => {
  const storedTexts = new Map([['prd_AUTH_TOKEN', '"old-token"']])
  const fullStorage = {
    getItem: (name: string) => storedTexts.get(name),
    setItem: throwStorageError,
    removeItem: (name: string) => storedTexts.delete(name),
  }
  vi.stubGlobal('localStorage', fullStorage)
  expect(getStorage('AUTH_TOKEN')).toBe('old-token')
  setStorage('AUTH_TOKEN', 'unsaved-token')
  expect(getStorage('AUTH_TOKEN')).toBe('unsaved-token')
  expect(storedTexts.size).toBe(0)

  vi.stubGlobal('localStorage', {
    ...fullStorage,
    setItem: (name: string, text: string) => storedTexts.set(name, text),
  })
  setStorage('AUTH_TOKEN', 'saved-token')
  expect(getStorage('AUTH_TOKEN')).toBe('saved-token')
  expect(storedTexts.get('prd_AUTH_TOKEN')).toBe('"saved-token"')
})

test('the app starts, signs in and shows the feed when storage is disabled', async () => {
  const connection = connect()
  const disabledStorage = vi.spyOn(globalThis, 'localStorage', 'get').mockImplementation(throwStorageError)
  const { app } = await openAppWith(connection, 'pages/interactive/index')
  completeSignIn({ id: 1, token: 'user-13800000001' })
  expect(signedInUserId()).toBe(1)
  expect(app.findAll('article')).toHaveLength(3)
  disabledStorage.mockRestore()
})
