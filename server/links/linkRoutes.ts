import type { Hono } from 'hono'
import { html, raw } from 'hono/html'
import { env } from '../../src/kit/settings'
import { type StoredData, userDataKeys } from '../../src/kit/storage'
import type { World } from '../world'
import { linkPage } from './linkPage'
import { LINK_PAGE_PATH } from './links'

/**
 * Page that replaces the user data in the browser's storage and then opens the user's own tab. Empty `userData` signs
 * the user out.
 */
const signInPage = (userData: Partial<StoredData>) =>
  html`<!doctype html>
    <script>
      for (const key of ${raw(JSON.stringify(userDataKeys))}) localStorage.removeItem('${env.NODE_ENV}_' + key)
      for (const [key, value] of Object.entries(${raw(JSON.stringify(userData).replaceAll('<', '\\u003c'))}))
        localStorage.setItem('${env.NODE_ENV}_' + key, JSON.stringify(value))
      location.replace('/#/pages/user/user')
    </script>`

/** Serves the page of links, and the pages that sign in or out when opened from there. */
export function linkRoutes(app: Hono, { accounts }: World) {
  app.get(LINK_PAGE_PATH, async (c) => c.html(await linkPage(accounts)))
  app.get(`${LINK_PAGE_PATH}/as/:mobile{1\\d{10}}`, (c) => {
    const userInfo = accounts.toSignInResponse(accounts.findOrCreateByMobile(c.req.param('mobile')))
    return c.html(signInPage({ AUTH_TOKEN: userInfo.token, userInfo, lastUser: userInfo.id }))
  })
  app.get(`${LINK_PAGE_PATH}/as/nobody`, (c) => c.html(signInPage({})))
}
