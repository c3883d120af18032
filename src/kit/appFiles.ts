/**
 * Loads the app's code and styles that aren't needed at the start, each file on first use. A failed file is retried on
 * the next use; browsers alone would keep its page unavailable until the app restarts.
 */

const TIMEOUT_MS = 15_000

/**
 * URLs without a valid response so far. Further requests bypass the browser's cache, which may contain a wrong
 * response, or make them wait for a request that hangs.
 */
const urlsToReload = new Set<string>()

/**
 * Fetches a file as text. Rejects if the server returns an error or another content type: Wi-Fi login pages respond
 * with HTML to any request.
 */
export async function fetchText(url: string, type: 'javascript' | 'css' | 'html', init?: RequestInit) {
  const abortController = new AbortController()
  const timer = setTimeout(() => abortController.abort(), TIMEOUT_MS)
  try {
    const cache = urlsToReload.has(url) ? 'reload' : 'default'
    urlsToReload.add(url)
    const response = await fetch(url, { cache, ...init, signal: abortController.signal })
    const isExpectedType = response.ok && response.headers.get('content-type')?.includes(type)
    if (!isExpectedType) throw new Error(`${url} didn't return ${type}`)
    const text = await response.text()
    urlsToReload.delete(url)
    return text
  } finally {
    clearTimeout(timer)
  }
}

/** Fetches a script into the browser's cache, from which `import()` then loads it. */
const cacheScript = async (url: string) => void (await fetchText(url, 'javascript'))

/**
 * `<style>` elements by URL. Created in the order of the requests, so that the cascade doesn't depend on which response
 * arrives first.
 */
const styleElements = new Map<string, HTMLStyleElement>()
async function applyStyles(url: string) {
  const styleElement = styleElements.get(url) ?? document.head.appendChild(document.createElement('style'))
  styleElements.set(url, styleElement)
  styleElement.textContent = await fetchText(url, 'css')
}

const isLoadedByIndex = (url: string) =>
  document.head.querySelector(`script[src="${url}"], link[rel="stylesheet"][href="${url}"]`) !== null

/** Requests by URL, also finished ones. Failed ones are removed, so that the next use repeats them. */
const fileRequests = new Map<string, Promise<void>>()
function loadFile(url: string): Promise<void> | undefined {
  if (fileRequests.has(url) || isLoadedByIndex(url)) return fileRequests.get(url)
  const request = url.endsWith('.css') ? applyStyles(url) : cacheScript(url)
  fileRequests.set(url, request)
  request.then(
    // `forgetPendingRequests` may have removed the request from the map.
    () => fileRequests.set(url, request),
    () => fileRequests.get(url) === request && fileRequests.delete(url),
  )
  return request
}

/**
 * Makes the next use of each missing file request it again. A page that the user retries would otherwise wait for
 * requests that have lost their connection.
 */
export const forgetPendingRequests = () => urlsToReload.forEach((url) => fileRequests.delete(url))

/** Imports whose files have failed to load, identified by these files. */
const failedImports = new Set<string>()

/**
 * Runs an `import()` after caching its files, because many browsers never retry a file that failed to import. The build
 * wraps every `import()` of the app in this function (tools/fetchFirst).
 */
export async function importWhenCached<Code>(runImport: () => Promise<Code>, fileNames: string[] = []): Promise<Code> {
  const urls = fileNames.map((name) => import.meta.env.BASE_URL + name)
  const importId = urls.join()
  // A retry requests all missing files again. Requests still in flight, also those of other imports, may have lost their
  // connection too.
  if (failedImports.has(importId)) for (const url of urls) if (urlsToReload.has(url)) fileRequests.delete(url)
  try {
    await Promise.all(urls.map(loadFile))
  } catch (error) {
    failedImports.add(importId)
    throw error
  }
  failedImports.delete(importId)
  return runImport()
}

let reportLoadFailure = () => {}
/** Sets the function that `withReleaseCheck` calls when code can't be loaded. */
export const onLoadFailure = (callback: typeof reportLoadFailure) => void (reportLoadFailure = callback)

/**
 * Returns the result of an `import()` that the user is waiting for. If it fails, a new release may have replaced the
 * file: the app then checks for one and offers to restart.
 */
export async function withReleaseCheck<Code>(code: Promise<Code>): Promise<Code> {
  try {
    return await code
  } catch (error) {
    reportLoadFailure()
    throw error
  }
}
