import type { PosterDesign } from '@/components/poster'

/** Picture with the pickup code of an order as a number and as a scannable code. */
export const pickupPosterDesign = (code: string, scannableCodeUrl: string): PosterDesign<'scannableCode'> => ({
  width: 295,
  height: 428,
  pictures: { scannableCode: scannableCodeUrl },
  paint(pen, { scannableCode }) {
    pen.rectangle(0, 0, 295, 428, '#f6f6f6')
    pen.rectangle(0, 0, 428, 500, '#fff', 10)
    pen.centredText('我的提货码', 147, 65, { size: 20, colour: '#333' })
    pen.centredText(code, 147, 100, { size: 18, colour: '#fe0419' })
    pen.picture(scannableCode, 62, 140, 165)
  },
})
