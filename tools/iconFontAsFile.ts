import type { Plugin } from 'vite'

const FONT = /@font-face\s*{[^}]*}/

/**
 * Vant carries its icon font as text inside the style sheet, in front of everything the first page needs. As a file of
 * its own it loads beside the page, and only where an icon is drawn.
 */
export function iconFontAsFile(): Plugin {
  const written =
    "@font-face{font-family:'vant-icon';font-display:block;src:url('/src/assets/vant-icon.woff2') format('woff2')}"
  return {
    name: 'icon-font-as-file',
    enforce: 'pre',
    transform: (code, id) =>
      /vant[\\/](es|lib)[\\/]icon[\\/]index\.css/.test(id) ? code.replace(FONT, written) : undefined,
  }
}
