import { config } from '@vue/test-utils'
import { afterEach } from 'vitest'

/** Errors thrown by components and not yet reported. */
const unreportedErrors: unknown[] = []

config.global.config.errorHandler = (error) => void unreportedErrors.push(error)
config.global.config.warnHandler = (text, _, trace) => {
  // Vue's default output contains the props of every component in the trace, which can be thousands of lines. Warnings
  // after an error are only consequences of it.
  if (unreportedErrors.length === 0) console.warn(`[Vue warn]: ${text}\n${trace}`)
}

/** Throws the first recorded component error. Later errors are usually consequences of it. */
export function rethrowComponentError() {
  const [firstError] = unreportedErrors.splice(0)
  if (firstError) throw firstError
}

afterEach(({ task }) => {
  // The test has already reported why it failed.
  if (task.result?.state === 'fail') unreportedErrors.length = 0
  rethrowComponentError()
})
