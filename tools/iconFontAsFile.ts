import type { Plugin } from 'vite'

const EMBEDDED_FONT = /@font-face\s*{[^}]*}/

/**
 * Moves Vant's icon font into a file of its own. Vant embeds it in the style sheet, which would delay the first page;
 * as a file it is loaded in parallel, and only if an icon is shown.
 */
export function iconFontAsFile(): Plugin {
  const fontFile =
    "@font-face{font-family:'vant-icon';font-display:block;src:url('/src/assets/vant-icon.woff2') format('woff2')}"
  return {
    name: 'icon-font-as-file',
    enforce: 'pre',
    transform: (code, id) =>
      /vant[\\/](es|lib)[\\/]icon[\\/]index\.css/.test(id) ? code.replace(EMBEDDED_FONT, fontFile) : undefined,
  }
}
