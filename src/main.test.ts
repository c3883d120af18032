import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import guide from '../docs/running.md?raw'
import page from '../index.html?raw'

test('the content security policy in docs/running.md allows the inline script of index.html', () => {
  const [script = ''] = /(?<=<script>)[^]*?(?=<\/script>)/.exec(page) ?? []
  const [allowed] = /(?<='sha256-).*?(?=')/.exec(guide) ?? []
  expect(allowed).toBe(createHash('sha256').update(script).digest('base64'))
})
