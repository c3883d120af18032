import type { Hono } from 'hono'
import { html } from 'hono/html'
import { formatCents } from '../../src/utils/money'
import { renderPartnerPage } from '../operator/partnerPage'
import type { World } from '../world'

/** Simulates the payment provider: its cashier page and the phone's payment sheet. */
export function cashierRoutes(app: Hono, { payments, scheduler }: World) {
  app.get('/partner/cashier', (c) => {
    const { ticket = '', merchant = '' } = c.req.query()
    const debt = payments.findByTicket(ticket)
    return debt
      ? renderPartnerPage(c, '收银台', paymentForm(debt.title, debt.amount, merchant))
      : renderPartnerPage(c, '收银台', message('支付已结束', '订单可能已支付或取消，请返回应用查看结果。'))
  })
  // The form has no `action`, so it posts to the current URL, which includes the ticket.
  app.post('/partner/cashier', async (c) => {
    const { paid } = await c.req.parseBody()
    const { ticket = '' } = c.req.query()
    // The order may have been cancelled while the cashier was open.
    if (!payments.findByTicket(ticket)) return c.redirect('/partner/cashier', 303)
    // `paid` is "true", "false", or the number of seconds until the payment arrives.
    const delaySeconds = Number(paid)
    if (delaySeconds > 0) scheduler.later(delaySeconds, payments.prepareCompletion(ticket))
    else payments.endAttempt(ticket, paid === 'true')
    return c.redirect(`/partner/cashier/closed?paid=${paid !== 'false'}`, 303)
  })
  app.get('/partner/cashier/closed', (c) =>
    c.req.query('paid') === 'true'
      ? renderPartnerPage(c, '支付成功', message('支付成功', '请返回应用查看结果。'))
      : renderPartnerPage(c, '支付已取消', message('支付已取消', '没有扣款，可以返回应用重新支付。')),
  )

  app.post('/partner/payment-sheet', async (c) => {
    const { package: prepaid, paid } = await c.req.parseBody()
    const isTicketValid = payments.endAttempt(String(prepaid).replace('prepay_id=', ''), paid === 'true')
    return c.text('', isTicketValid ? 200 : 404)
  })
}

const paymentForm = (title: string, amount: number, merchant: string) =>
  html` <p>${merchant}</p>
    <p class="amount"><small>¥</small>${formatCents(amount)}</p>
    <p class="title">${title}</p>
    <form method="post">
      <button name="paid" value="true" class="primary">支付</button>
      <button name="paid" value="10">付款，10 秒后到账</button>
      <button name="paid" value="100">付款，100 秒后到账</button>
      <button name="paid" value="false">取消</button>
    </form>`

const message = (title: string, text: string) =>
  html` <h1>${title}</h1>
    <p>${text}</p>`
