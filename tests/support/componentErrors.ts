import { config } from '@vue/test-utils'
import { afterEach } from 'vitest'

/** Errors thrown by components and not yet reported. */
const unreportedErrors: unknown[] = []

config.global.config.errorHandler = (error) => void unreportedErrors.push(error)
config.global.config.warnHandler = (text, _, trace) => {
  // Vue's default warning prints all props of every component in the trace, thousands of lines. Warnings after an error
  // are only consequences of it.
  if (unreportedErrors.length === 0) console.warn(`[Vue warn]: ${text}\n${trace}`)
}

/** Throws the first recorded component error. Later errors are usually consequences of it. */
export function rethrowComponentError() {
  const [firstError] = unreportedErrors.splice(0)
  if (firstError) throw firstError
}

afterEach(({ task }) => {
  if (task.result?.state === 'fail') unreportedErrors.length = 0
  rethrowComponentError()
})
