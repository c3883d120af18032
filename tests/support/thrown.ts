import { config } from '@vue/test-utils'
import { afterEach } from 'vitest'

/** What components have thrown and nobody has told yet. */
const thrown: unknown[] = []

config.global.config.errorHandler = (error) => void thrown.push(error)
config.global.config.warnHandler = (text, _, trace) => {
  // Vue would print each component of the trace with all its properties: thousands of lines. After an error, warnings only follow from it.
  if (thrown.length === 0) console.warn(`[Vue warn]: ${text}\n${trace}`)
}

/** Throws the first error that a component has thrown since; what comes after it only follows from it. */
export function tellThrown() {
  const [first] = thrown.splice(0)
  if (first) throw first
}

afterEach(({ task }) => {
  if (task.result?.state === 'fail') thrown.length = 0
  tellThrown()
})
