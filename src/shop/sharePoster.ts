import type { PosterDesign } from '@/components/poster'
import type { Pen, TextRun } from '@/components/posterPen'
import type { Code, Money, UserInfo } from '@/types/account'
import { ActivityType } from '@/types/cart'
import { OfferState } from '@/types/shop'
import { config } from '@/utils/config'
import { defaultAvatar, defaultCover, scaledPictureUrl } from '@/utils/pictures'
import { isPointsProduct } from './productKinds'
import { originalPrice } from './productTexts'

interface GoodsSubject {
  title?: string
  images?: string[]
  pic?: string
  salePrice?: Money
  marketPrice?: Money
  /** Lowest regular price of the SKUs. */
  minSalePrice?: Money
  /** One of `OfferState`. */
  negotiateState?: number
  /** `PAID_WITH_POINTS`: costs `integral` points in addition to the price. */
  mode?: number
  integral?: number
}
interface LiveRoomSubject {
  /** Picture for the poster. */
  share_img?: string
  /** Name of the host. */
  anchor_name?: string
  /** Day of the live stream: "6月18日". */
  month: string | undefined
  /** Start time of the live stream: "20:00". */
  hour: string | undefined
}
/** Poster data of a product or a live room. */
export type PosterSubject = GoodsSubject & (LiveRoomSubject | { share_img?: undefined })

/** Poster type of live rooms, used beside the values of `ActivityType`. */
export const LIVE_ROOM = 6
/** By poster type; 0 is a product without an activity. */
const invitations: Record<number, string> = {
  0: '给你推荐了一个好东西',
  [ActivityType.communityGroup]: '邀请您参与社区团购',
  [ActivityType.flashSale]: '邀请您参与限时秒杀',
  [ActivityType.team]: '邀请您参与拼团',
  [ActivityType.newCustomer]: '邀请您参与新客特价',
  [ActivityType.bargain]: '邀请您参与砍价',
  [LIVE_ROOM]: '邀请您观看直播',
}

const [INK, GREY, RED, WHITE] = ['#333', '#999', '#fd3b31', '#fff']
/** X positions of the left and right edge of the texts beside the program code. */
const [LEFT, RIGHT] = [30, 242]

/** Points and price. After more than two digits of points, the texts with `x: 0` directly follow the previous one. */
function pointsPrice({ integral, salePrice }: PosterSubject): TextRun[] {
  const points = String(integral || 0)
  const isShort = points.length <= 2
  const cash: TextRun[] = [
    { text: '+￥', x: isShort ? 85 : 0, size: 14, colour: RED },
    { text: String(salePrice), x: isShort ? 110 : 0, size: 20, colour: RED },
  ]
  return [
    { text: points, x: LEFT, size: 20, colour: RED },
    { text: '积分', x: isShort ? 58 : 80, size: 14, colour: RED },
    ...(Number(salePrice) ? cash : []),
  ]
}

/** A negotiated price applies only to this user, so the poster shows the public one. */
const publicPrice = ({ salePrice, minSalePrice, negotiateState }: PosterSubject) =>
  negotiateState === OfferState.agreed ? minSalePrice : salePrice

function moneyPrice(subject: PosterSubject): TextRun[] {
  const { marketPrice } = subject
  if (!Number(publicPrice(subject))) return []
  const price = String(publicPrice(subject))
  const struckPrice = originalPrice({ salePrice: price, marketPrice })
  return [
    { text: '￥', x: LEFT, size: 16, colour: RED },
    { text: price, x: 50, size: 20, colour: RED },
    ...(struckPrice
      ? [{ text: `￥${struckPrice}`, x: price.length > 2 ? 100 : 80, size: 14, colour: GREY, isStruckThrough: true }]
      : []),
  ]
}

function drawLiveRoomTexts(pen: Pen, { anchor_name = '', month = '', hour = '' }: LiveRoomSubject) {
  const hostStyle = { size: 20, colour: INK, width: RIGHT - LEFT, maxLines: 2 }
  const lastLineEnd = pen.textLines(`${anchor_name}的直播间`, LEFT, 470, hostStyle)
  pen.textLines(`${month}${hour}开播`, LEFT, Math.max(500, lastLineEnd + 22), {
    size: 15,
    colour: INK,
    width: RIGHT - LEFT,
  })
}

/** Poster for a product, activity or live room, with the user's name and avatar and a program code. */
export function sharePosterDesign(
  subject: PosterSubject,
  user: Partial<UserInfo>,
  codeUrl: string,
  aType?: Code,
): PosterDesign<'background' | 'liveBadge' | 'subjectPicture' | 'code' | 'avatar'> {
  // Without a type, the poster has no invitation.
  const posterType = aType === undefined ? NaN : Number(aType)
  const isTeam = posterType === ActivityType.team
  const hasLivePicture = Boolean(subject.share_img)
  const picture = subject.images?.[0] ?? subject.pic
  return {
    width: 400,
    height: 595,
    pictures: {
      background: isTeam ? '/activity/static/activity/images/share_pintuan.jpg' : undefined,
      liveBadge: hasLivePicture ? '/static/pages/images/zbico.png' : undefined,
      subjectPicture: subject.share_img || (picture ? scaledPictureUrl(picture, 'w750-auto') : defaultCover),
      code: codeUrl,
      avatar: [user.avatar, config().CONFIG_PROJECT_LOGO?.toString(), defaultAvatar],
    },
    paint(pen, { background, liveBadge, subjectPicture, code, avatar }) {
      const textLimits = { width: hasLivePicture ? 245 : 305 }
      pen.rectangle(0, 0, 400, 595, '#f6f6f6')
      pen.picture(background, 0, 0, 400, 595)
      pen.picture(liveBadge, 333, 30, 50, 28)
      pen.textLines(user.nickName ?? '', 80, 35, { size: 18, colour: isTeam ? WHITE : INK, ...textLimits })
      if (posterType !== LIVE_ROOM || hasLivePicture)
        pen.textLines(invitations[posterType] ?? '', 80, 58, { size: 14, colour: isTeam ? WHITE : GREY, ...textLimits })
      pen.rectangle(15, 80, 370, 500, WHITE, 10)
      pen.picture(subjectPicture, 30, 95, 340)
      pen.picture(code, 250, 445, 120)
      pen.textRow(470, RIGHT, isPointsProduct(subject) ? pointsPrice(subject) : moneyPrice(subject))
      pen.textLines(subject.title ?? '', LEFT, 505, { size: 16, colour: INK, width: RIGHT - LEFT, maxLines: 2 })
      if (posterType === LIVE_ROOM && subject.share_img) drawLiveRoomTexts(pen, subject)
      pen.circularPicture(avatar, 15, 15, 50)
    },
  }
}
