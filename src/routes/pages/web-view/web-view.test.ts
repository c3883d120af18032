import { expect, test } from 'vitest'
import { openApp } from '../../../../tests/support/app'

test.each(['javascript:alert(1)', ' JavaScript:alert(1)', 'data:text/html,<script>alert(1)</script>', undefined])(
  'embeds only web pages, not %s',
  async (url) => {
    const { app, readText } = await openApp('pages/web-view/web-view', { url })
    expect(readText()).toContain('没有可以显示的网页')
    expect(app.find('iframe').exists()).toBe(false)
  },
)
