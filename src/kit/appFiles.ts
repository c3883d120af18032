/**
 * Loads the app's own files after the start: pages, sheets and their styles, each on first use. Prevents a network
 * failure from making a page unavailable until the app is restarted.
 */

/** Timeout in milliseconds. A request that hangs is aborted, so that a retry can start a new one. */
const TIMEOUT = 15_000

/**
 * Addresses that returned something other than the file. The browser may have cached that response, so the next request
 * bypasses the cache.
 */
const addressesToReload = new Set<string>()

/**
 * Fetches a file as text and checks its content type, as gateways and Wi-Fi login pages may respond with a page of
 * their own.
 */
export async function fetchText(address: string, type: 'javascript' | 'css' | 'html', init?: RequestInit) {
  const stop = new AbortController()
  const timer = setTimeout(() => stop.abort(), TIMEOUT)
  try {
    const cache = addressesToReload.has(address) ? 'reload' : 'default'
    const answer = await fetch(address, { cache, ...init, signal: stop.signal })
    const isExpectedType = answer.ok && answer.headers.get('content-type')?.includes(type)
    if (!isExpectedType) {
      addressesToReload.add(address)
      throw new Error(`${address} is no ${type}`)
    }
    return await answer.text()
  } finally {
    clearTimeout(timer)
  }
}

/** Puts the code into the browser's cache, where the following `import()` finds it. */
const fetchCode = async (address: string) => void (await fetchText(address, 'javascript'))

/**
 * One `<style>` element per style sheet, created when the sheet is first requested. The cascade therefore doesn't
 * depend on the order in which the responses arrive.
 */
const styleElements = new Map<string, HTMLStyleElement>()
async function fetchStyles(address: string) {
  const styleElement = styleElements.get(address) ?? document.head.appendChild(document.createElement('style'))
  styleElements.set(address, styleElement)
  styleElement.textContent = await fetchText(address, 'css')
}

/** Whether a file was loaded by `index.html`. */
const isLoadedByIndex = (address: string) =>
  document.head.querySelector(`script[src="${address}"], link[rel="stylesheet"][href="${address}"]`) !== null

/** Files that are loaded or in flight, by name. */
const files = new Map<string, Promise<void>>()
function fetchFile(name: string): Promise<void> | undefined {
  const address = import.meta.env.BASE_URL + name
  if (files.has(name) || isLoadedByIndex(address)) return files.get(name)
  const loading = name.endsWith('.css') ? fetchStyles(address) : fetchCode(address)
  files.set(name, loading)
  loading.catch(() => files.delete(name))
  return loading
}

/**
 * Replaces the bundler's loader around each `import()` of the built app (tools/fetchFirst). Many browsers never retry a
 * failed import, nor the files that it shares with other pages, so the import starts only when all of them are in the
 * cache.
 */
export async function importWhenCached<Code>(load: () => Promise<Code>, names: string[] = []): Promise<Code> {
  await Promise.all(names.map(fetchFile))
  return load()
}

/** Runs when code that the user is waiting for can't be loaded. Set by kit/launch. */
let reportLoadFailure = () => {}
export const onLoadFailure = (act: typeof reportLoadFailure) => void (reportLoadFailure = act)

/**
 * For code that the user is waiting for. If it can't be loaded, a new release may have replaced the file: the app then
 * checks for one and offers to restart.
 */
export async function withReleaseCheck<Code>(code: Promise<Code>): Promise<Code> {
  try {
    return await code
  } catch (error) {
    reportLoadFailure()
    throw error
  }
}
