/**
 * Loads the app's own files after the start: pages, sheets and their styles, each on first use. Prevents a network
 * failure from making a page unavailable until the app is restarted.
 */

/** A request that hangs is aborted, so that a retry can start a new one. */
const TIMEOUT_MS = 15_000

/**
 * URLs that returned something other than the file. The browser may have cached that response, so the next request
 * bypasses the cache.
 */
const urlsToReload = new Set<string>()

/**
 * Fetches a file as text and checks its content type, as gateways and Wi-Fi login pages may respond with a page of
 * their own.
 */
export async function fetchText(url: string, type: 'javascript' | 'css' | 'html', init?: RequestInit) {
  const abortController = new AbortController()
  const timer = setTimeout(() => abortController.abort(), TIMEOUT_MS)
  try {
    const cache = urlsToReload.has(url) ? 'reload' : 'default'
    const response = await fetch(url, { cache, ...init, signal: abortController.signal })
    const isExpectedType = response.ok && response.headers.get('content-type')?.includes(type)
    if (!isExpectedType) {
      urlsToReload.add(url)
      throw new Error(`${url} didn't return ${type}`)
    }
    return await response.text()
  } finally {
    clearTimeout(timer)
  }
}

/** Fetches a script into the browser's cache, where the following `import()` finds it. */
const fetchCode = async (url: string) => void (await fetchText(url, 'javascript'))

/**
 * One `<style>` element per style sheet, created when the sheet is first requested. The cascade therefore doesn't
 * depend on the order in which the responses arrive.
 */
const styleElements = new Map<string, HTMLStyleElement>()
async function fetchStyles(url: string) {
  const styleElement = styleElements.get(url) ?? document.head.appendChild(document.createElement('style'))
  styleElements.set(url, styleElement)
  styleElement.textContent = await fetchText(url, 'css')
}

/** Whether a file was loaded by `index.html`. */
const isLoadedByIndex = (url: string) =>
  document.head.querySelector(`script[src="${url}"], link[rel="stylesheet"][href="${url}"]`) !== null

/** Files that are loaded or in flight, by name. A failed file is removed, so that the next call retries it. */
const fileRequests = new Map<string, Promise<void>>()
function fetchFile(name: string): Promise<void> | undefined {
  const url = import.meta.env.BASE_URL + name
  if (fileRequests.has(name) || isLoadedByIndex(url)) return fileRequests.get(name)
  const request = name.endsWith('.css') ? fetchStyles(url) : fetchCode(url)
  fileRequests.set(name, request)
  request.catch(() => fileRequests.delete(name))
  return request
}

/**
 * Fetches the files of an `import()`, then runs it. In the built app, this replaces the bundler's own loader
 * (tools/fetchFirst). Many browsers never retry a file that failed to import, not even for other pages that need it, so
 * the import starts only when all its files are in the cache.
 */
export async function importWhenCached<Code>(load: () => Promise<Code>, fileNames: string[] = []): Promise<Code> {
  await Promise.all(fileNames.map(fetchFile))
  return load()
}

let reportLoadFailure = () => {}
/** Sets the callback that runs when code that the user is waiting for can't be loaded. */
export const onLoadFailure = (callback: typeof reportLoadFailure) => void (reportLoadFailure = callback)

/**
 * Waits for code that the user needs. If it can't be loaded, a new release may have replaced the file: the app then
 * checks for a new release and offers to restart.
 */
export async function withReleaseCheck<Code>(code: Promise<Code>): Promise<Code> {
  try {
    return await code
  } catch (error) {
    reportLoadFailure()
    throw error
  }
}
