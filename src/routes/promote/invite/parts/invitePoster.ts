import type { PosterDesign } from '@/components/poster'
import type { ServerConfig } from '@/types/config'
import { scaledPictureUrl } from '@/utils/pictures'

const toText = (value: string | number = '') => String(value)

const DEFAULT_BACKGROUND_URL = '/promote/static/promote/images/fenxiaobg.png'
export function backgroundUrl({ Distribution_Poster_Background: customUrl }: ServerConfig): string {
  return customUrl ? scaledPictureUrl(toText(customUrl), 'w750-auto') : DEFAULT_BACKGROUND_URL
}

/** Returns the design of the poster, or undefined while the logo or the code is missing. */
export function invitePoster(
  serverConfig: ServerConfig,
  codeUrl: string | undefined,
): PosterDesign<'background' | 'logo' | 'code'> | undefined {
  const logoUrl = toText(serverConfig.CONFIG_PROJECT_LOGO)
  if (!logoUrl || !codeUrl) return undefined
  return {
    width: 414,
    height: 827,
    pictures: { background: backgroundUrl(serverConfig), logo: logoUrl, code: codeUrl },
    paint(pen, pictures) {
      pen.stretchedPicture(pictures.background, 0, 0, 414, 827)
      pen.rectangle(137, 585, 140, 140, '#fff', 10)
      pen.picture(pictures.code, 147, 595, 120)
      pen.textLines(toText(serverConfig.CONFIG_PROJECT_TITLE), 65, 40, { size: 16, colour: '#fff', width: 330 })
      pen.circularPicture(pictures.logo, 15, 15, 40)
    },
  }
}
