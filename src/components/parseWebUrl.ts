/**
 * Parses an absolute or relative URL. Returns undefined unless it is an HTTP or HTTPS URL: a "javascript:" URL would
 * run inside the app.
 */
export function parseWebUrl(text = ''): URL | undefined {
  if (!text) return undefined
  try {
    const url = new URL(text, location.href)
    return /^https?:$/.test(url.protocol) ? url : undefined
  } catch {
    return undefined
  }
}
