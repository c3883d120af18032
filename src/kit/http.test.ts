import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { connect, signInUser } from '../../tests/support/app'
import { config_get, library_list, upload_file } from '../types/endpoints'
import { call, callOrNotify, header, upload } from './http'
import { toast } from './toasts'
import { pagesAboveTab, reLaunchTo } from './pages'
import { getStorage, setStorage } from './storage'

const SIGN_IN = 'pages/applogin/index'
/** Response with an error code. 10020 means that the session has expired, 10021 that nobody is signed in. */
const createRefusal = (code: number, msg = '') => Response.json({ code, msg, data: null })

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  reLaunchTo('pages/home/index')
})
afterEach(() => {
  vi.runAllTimers()
  vi.useRealTimers()
})

describe('the access token', () => {
  test('is fetched once, before the first requests, and reused afterwards', async () => {
    const { sentRequests } = connect()
    await Promise.all([call('GET', config_get), call('GET', config_get)])
    await call('GET', config_get)
    expect(sentRequests.map((it) => it.path)).toEqual(['/api/access_token', ...Array(3).fill('/api/config')])
    const token = getStorage('AUTH_TOKEN')
    expect(token).toMatch(/./)
    expect(sentRequests.slice(1).map((it) => it.headers.authorityToken)).toEqual([token, token, token])
  })

  test.each([
    ['no connection', { isDown: true }, 'access_token 获取失败'],
    ['a refusal', { responses: { '/api/access_token': createRefusal(1, '应用已停用') } }, '应用已停用'],
    ['a response without a token', { responses: { '/api/access_token': null } }, 'access_token 获取失败'],
  ])("if it can't be fetched (%s), the request isn't sent and an error is shown", async (_, networkState, message) => {
    const { network, requestsTo } = connect()
    Object.assign(network, networkState)
    expect(await callOrNotify('GET', config_get)).toMatchObject({ ok: false, reason: 'no-response' })
    expect(requestsTo('/api/config')).toEqual([])
    expect(toast.value?.message).toBe(message)
  })

  test("of a visitor doesn't replace the token of a user who has signed in while it was being fetched", async () => {
    const { network, requestsTo } = connect()
    let respond = (_token: string) => {}
    network.responses['/api/access_token'] = new Promise((resolve) => (respond = resolve))
    const outcome = call('GET', config_get)
    signInUser()
    respond('anonymous')
    expect((await outcome).ok).toBe(true)
    expect(getStorage('AUTH_TOKEN')).toBe('user-13800000001')
    expect(requestsTo('/api/config')[0]!.headers.authorityToken).toBe('user-13800000001')
  })
})

describe('request encoding', () => {
  const emptyFields = { emptyText: '', undefinedText: 'undefined', oneSpace: ' ', nullValue: null, missing: undefined }
  const fields = { ...emptyFields, zero: 0, no: false, list: [], twoSpaces: '  ' }
  const fieldsAsText = { zero: '0', no: 'false', list: '[]', twoSpaces: '  ' }
  const fieldsAsJson = { zero: 0, no: false, list: [], twoSpaces: '  ' }

  test.each([
    ['POST', '/api/order/check', 'application/x-www-form-urlencoded', fieldsAsText],
    ['PUT', '/api/v3/save', 'application/json;charset=UTF-8', fieldsAsJson],
    ['POST', '/api/paper/create', 'application/json;charset=UTF-8', fieldsAsJson],
    ['GET', '/api/v3/get', 'application/json;charset=UTF-8', fieldsAsText],
  ] as const)('%s %s is sent as %s without empty fields', async (method, path, contentType, sentFields) => {
    const { network, requestsTo } = connect()
    network.responses[path] = null
    await call(method, path, fields)
    const [request] = requestsTo(path)
    expect(request).toMatchObject({ method, headers: { 'content-type': contentType, 'device-info': '' } })
    expect(request!.fields).toEqual(sentFields)
  })
})

describe('a response', () => {
  test.each([
    ['data', { id: 1 }, { ok: true, data: { id: 1 } }, undefined],
    [
      'null values and numeric strings',
      { rows: [{ isLiked: '0', userState: '-1', count: '1200', title: '25', type: '01', link: null }, null] },
      { ok: true, data: { rows: [{ isLiked: 0, userState: -1, count: 1200, title: '25', type: '01' }] } },
      undefined,
    ],
    ['an object as a JSON string', '{"id":1}', { ok: true, data: { id: 1 } }, undefined],
    ['an array as a JSON string', '[1]', { ok: true, data: '[1]' }, undefined],
    ['a truncated JSON string', '{"id"', { ok: false, reason: 'no-response' }, undefined],
    ['an error code', createRefusal(1, '库存不足'), { ok: false, reason: 'refused' }, '库存不足'],
    [
      'a server error',
      Response.json({ message: '系统繁忙' }, { status: 500 }),
      { ok: false, reason: 'no-response', isMessageShown: true },
      '系统繁忙',
    ],
    ['an HTML page', new Response('<html>'), { ok: false, reason: 'no-response' }, undefined],
  ])(
    'with %s resolves to the expected outcome, and its error message, if any, is shown',
    async (_, response, outcome, message) => {
      const { network } = connect()
      network.responses[library_list] = response
      expect(await call('GET', library_list, {}, { showLoading: true })).toEqual(outcome)
      expect(toast.value?.message).toBe(message)
      vi.runAllTimers()
      expect(toast.value, 'the loading indicator is hidden').toBeUndefined()
    },
  )

  test('that never arrives counts as missing after 60 seconds', async () => {
    connect()
    signInUser()
    vi.stubGlobal(
      'fetch',
      (_: string, { signal }: { signal: AbortSignal }) =>
        new Promise((_resolve, reject) => signal.addEventListener('abort', () => reject(new Error('aborted')))),
    )
    const onSettled = vi.fn<(outcome: unknown) => void>()
    const request = call('GET', config_get, {}, { showLoading: true }).then(onSettled)
    await vi.advanceTimersByTimeAsync(59_999)
    expect(toast.value).toEqual({ type: 'loading', message: '加载中' })
    expect(onSettled).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1)
    await request
    expect(onSettled).toHaveBeenCalledWith({ ok: false, reason: 'no-response' })
    expect(toast.value).toBeUndefined()
  })
})

describe('an expired session', () => {
  test.each([10020, 10021])('reported by two responses (code %i) opens the sign-in page once', async (code) => {
    const { network } = connect()
    signInUser()
    network.responses[library_list] = createRefusal(code, '登录已过期')
    const signedOut = { ok: false, reason: 'signed-out' }
    expect(await Promise.all([call('GET', library_list), call('GET', library_list)])).toEqual([signedOut, signedOut])
    expect([getStorage('userInfo'), getStorage('AUTH_TOKEN')]).toEqual(['', ''])
    expect(pagesAboveTab.map((it) => it.route)).toEqual([SIGN_IN])
    // The second response arrived while the sign-in page was already active.
    expect(getStorage('REDIRECT_URL')).toBe(`/${SIGN_IN}`)
    expect(toast.value).toBeUndefined()
  })

  test("reported after the user has signed in again doesn't end the new session, and the request is repeated", async () => {
    const { network } = connect()
    setStorage('AUTH_TOKEN', 'user-old')
    let respond = (_response: Response) => {}
    network.responses[library_list] = new Promise((resolve) => (respond = resolve))
    const outcome = call('GET', library_list)
    signInUser()
    delete network.responses[library_list]
    respond(createRefusal(10020))
    expect(await outcome).toMatchObject({ ok: true })
    expect(getStorage('AUTH_TOKEN')).toBe('user-13800000001')
    expect(pagesAboveTab).toEqual([])
  })
})

describe('an upload', () => {
  const file = new File(['sleeve'], '封面.png', { type: 'image/png' })

  test('stores the file on the server', async () => {
    const { server, requestsTo } = connect()
    const outcome = await upload(upload_file, file)
    expect(outcome).toEqual({ ok: true, data: { src: expect.stringContaining('/') } })
    if (outcome.ok) expect(await (await server.request(outcome.data!.src)).text()).toBe('sleeve')
    expect(requestsTo(upload_file)[0]!.headers).toEqual({
      appId: header.appId,
      authorityToken: getStorage('AUTH_TOKEN'),
    })
  })

  test.each([
    ['an HTTP status', new Response('', { status: 413 }), '文件上传失败'],
    ['an error code', createRefusal(1, '图片过大'), '图片过大'],
  ])('refused with %s shows an error', async (_, response, message) => {
    const { network } = connect()
    signInUser()
    network.responses[upload_file] = response
    expect(await upload(upload_file, file)).toEqual({ ok: false, reason: 'refused' })
    expect(toast.value?.message).toBe(message)
    expect([getStorage('userInfo'), pagesAboveTab]).toEqual([expect.objectContaining({ id: 1 }), []])
  })

  test('refused because the session has expired shows an error; only the next upload opens the sign-in page', async () => {
    const { network } = connect()
    signInUser()
    network.responses[upload_file] = createRefusal(10020, '登录已过期')
    expect(await upload(upload_file, file)).toEqual({ ok: false, reason: 'refused' })
    expect(toast.value?.message).toBe('登录已过期')
    expect([getStorage('userInfo'), pagesAboveTab]).toEqual(['', []])
    await upload(upload_file, file)
    expect(pagesAboveTab.map((it) => it.route)).toEqual([SIGN_IN])
  })

  test('refused because nobody was signed in is repeated if the visitor has signed in meanwhile', async () => {
    const { network, requestsTo } = connect()
    let respond = (_response: Response) => {}
    network.responses[upload_file] = new Promise((resolve) => (respond = resolve))
    const outcome = upload(upload_file, file)
    await vi.waitFor(() => expect(requestsTo(upload_file)).toHaveLength(1))
    signInUser()
    delete network.responses[upload_file]
    respond(createRefusal(10021, '请先登录'))
    expect(await outcome).toMatchObject({ ok: true })
    expect([Boolean(getStorage('userInfo')), pagesAboveTab]).toEqual([true, []])
  })
})
