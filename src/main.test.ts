import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import guide from '../docs/running.md?raw'
import page from '../index.html?raw'

test('a server with the policy of docs/running.md allows the script in index.html', () => {
  const [script = ''] = /(?<=<script>)[^]*?(?=<\/script>)/.exec(page) ?? []
  const [allowed] = /(?<='sha256-).*?(?=')/.exec(guide) ?? []
  expect(allowed).toBe(createHash('sha256').update(script).digest('base64'))
})
