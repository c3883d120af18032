import type { Hono } from 'hono'
import { html } from 'hono/html'
import { renderPartnerPage } from './partnerPage'

/** Stand-in for the external store management page. The app can open it with a pickup code in `orderId`. */
export function storePageRoutes(app: Hono) {
  app.get('/partner/store', (c) => {
    const pickupCode = c.req.query('orderId')
    return renderPartnerPage(c, '门店管理', pickupCode ? pickupPage(pickupCode) : searchForm)
  })
}

const searchForm = html` <h1>门店管理</h1>
  <p>扫描顾客出示的取货码，或在这里输入。</p>
  <form>
    <input name="orderId" aria-label="取货码" placeholder="取货码" required autocomplete="off" />
    <button class="primary">查询</button>
  </form>`

const pickupPage = (pickupCode: string) =>
  html` <p>取货码</p>
    <p class="amount">${pickupCode}</p>
    <p>请核对提货人信息，再交付商品。</p>
    <form><button>查询其他取货码</button></form>`
