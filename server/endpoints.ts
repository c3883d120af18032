import type { Context, Hono } from 'hono'
import type { Flag } from '../src/types/account'
import type { Endpoint, UntypedFields } from '../src/types/endpoint'
import type { Account } from './users/accounts'
import type { World } from './world'
import { SIGN_IN_REQUIRED, ApiError, INVALID_TOKEN } from './apiError'

/** Names of the request's fields; for a union type, those of all its members. */
type FieldName<RequestFields> = RequestFields extends unknown ? keyof RequestFields & string : never

/** A request as the handlers see it, with the fields of its path, query and form or JSON body merged. */
export class ApiRequest<RequestFields extends object = UntypedFields> {
  constructor(
    readonly world: World,
    readonly user: Account | undefined,
    readonly token: string,
    private readonly fields: UntypedFields,
  ) {}

  /** A field as text; an empty string if it is absent. */
  text(name: FieldName<RequestFields>): string {
    const value = this.fields[name]
    if (value === null || value === undefined) return ''
    return typeof value === 'object' ? JSON.stringify(value) : String(value as string | number | boolean)
  }
  number(name: FieldName<RequestFields>, fallback = 0): number {
    const text = this.text(name)
    const value = Number(text)
    return text && Number.isFinite(value) ? value : fallback
  }
  flag(name: FieldName<RequestFields>): Flag {
    return this.number(name) === 1 ? 1 : 0
  }
  /** A field that contains JSON, either serialized or already parsed. */
  json<Value>(name: FieldName<RequestFields>): Value | undefined {
    const value = this.fields[name]
    if (typeof value !== 'string') return value as Value | undefined
    try {
      return JSON.parse(value) as Value
    } catch {
      return undefined
    }
  }
  /** For payloads that are stored unchanged. */
  allFields = (): UntypedFields => ({ ...this.fields })
  file(name: FieldName<RequestFields>): File | undefined {
    const value = this.fields[name]
    return value instanceof File ? value : undefined
  }
  /** Returns the signed-in user. Rejects the request if there is none; the app then opens the sign-in page. */
  requireUser(): Account {
    if (!this.user) throw new ApiError('请先登录', SIGN_IN_REQUIRED)
    return this.user
  }
  paginate<Row>(rows: Row[], limit = Number(this.fields.limit ?? 10)): Row[] {
    const start = (Math.max(1, Number(this.fields.page ?? 1)) - 1) * limit
    return rows.slice(start, start + limit)
  }
}

async function readFields(c: Context): Promise<UntypedFields> {
  const query = { ...c.req.query(), ...c.req.param() }
  if (c.req.method === 'GET') return query
  const type = c.req.header('content-type') ?? ''
  const body = type.includes('json')
    ? await c.req.json<Record<string, unknown>>().catch(() => ({}))
    : await c.req.parseBody()
  return { ...query, ...body }
}

type Handler<Data, RequestFields extends object> = (
  request: ApiRequest<RequestFields>,
) => Data | null | Promise<Data | null>

/** Returns a function for each HTTP method, which registers the handler of an endpoint. */
export function createEndpoints(app: Hono, world: World) {
  const registeredEndpoints = new Set<string>()
  const register =
    (method: string) =>
    <Data, RequestFields extends object = UntypedFields>(
      path: Endpoint<Data, RequestFields>,
      handler: NoInfer<Handler<Data, RequestFields>>,
    ) => {
      const endpoint = `${method} ${path}`
      if (registeredEndpoints.has(endpoint)) throw new Error(`${endpoint} already has a handler`)
      registeredEndpoints.add(endpoint)
      // Some endpoint paths include a query with an API version; the router matches the path only.
      app.on(method, path.split('?')[0]!, async (c) => {
        // Responses contain personal and health data, which the browser must not cache.
        c.header('Cache-Control', 'no-store')
        try {
          world.scheduler.runDueActions()
          const token = c.req.header('authorityToken') ?? ''
          const { isValid, account } = world.accounts.byToken(token)
          if (!isValid) throw new ApiError('登录已过期', INVALID_TOKEN)
          const data = await handler(new ApiRequest<RequestFields>(world, account, token, await readFields(c)))
          return c.json({ code: 0, msg: '', data })
        } catch (error) {
          if (!(error instanceof ApiError)) throw error
          return c.json({ code: error.code, msg: error.message, data: null })
        }
      })
    }
  return { get: register('GET'), post: register('POST'), put: register('PUT'), delete: register('DELETE') }
}
export type Endpoints = ReturnType<typeof createEndpoints>
