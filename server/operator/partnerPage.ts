import type { Context } from 'hono'
import { html } from 'hono/html'

type Html = ReturnType<typeof html>

/** Returns a page of an external partner. Its design differs from the app's on purpose. */
export const renderPartnerPage = (c: Context, title: string, content: Html) =>
  c.html(
    html`<!doctype html>
      <html lang="zh-CN">
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <title>${title}</title>
        <style>
          * {
            box-sizing: border-box;
            margin: 0;
          }
          body {
            display: flex;
            flex-direction: column;
            min-height: 100vh;
            padding: 48px 24px 24px;
            background: #fff;
            color: #5b6472;
            font:
              15px/1.6 'PingFang SC',
              'Noto Sans CJK SC',
              sans-serif;
            text-align: center;
            overflow-wrap: anywhere;
          }
          h1,
          .amount {
            color: #1c2430;
            font-weight: 600;
          }
          h1 {
            margin-bottom: 8px;
            font-size: 22px;
          }
          .amount {
            font-size: 44px;
            line-height: 1.4;
            font-variant-numeric: tabular-nums;
          }
          .amount small {
            margin-right: 4px;
            font-size: 24px;
          }
          form {
            display: grid;
            grid-template-columns: minmax(0, 1fr);
            gap: 12px;
            margin-top: auto;
          }
          form:has(input) {
            margin-top: 24px;
          }
          input,
          button {
            height: 48px;
            border: 0;
            border-radius: 8px;
            background: #eef1f5;
            color: #1c2430;
            font: inherit;
            font-weight: 600;
          }
          input {
            padding: 0 16px;
            text-align: center;
          }
          .primary {
            background: #1f6feb;
            color: #fff;
          }
        </style>
        <body>
          ${content}
        </body>
      </html>`,
  )
