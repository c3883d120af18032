import { config } from '@vue/test-utils'
import { afterEach } from 'vitest'

/** Errors thrown by components and not yet reported. */
const thrown: unknown[] = []

config.global.config.errorHandler = (error) => void thrown.push(error)
config.global.config.warnHandler = (text, _, trace) => {
  // Vue's default warning prints all props of every component in the trace, thousands of lines. Warnings after an error
  // are only consequences of it.
  if (thrown.length === 0) console.warn(`[Vue warn]: ${text}\n${trace}`)
}

/** Throws the first recorded component error. Later errors are usually consequences of it. */
export function rethrowComponentError() {
  const [first] = thrown.splice(0)
  if (first) throw first
}

afterEach(({ task }) => {
  if (task.result?.state === 'fail') thrown.length = 0
  rethrowComponentError()
})
