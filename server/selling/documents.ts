import type { Hono } from 'hono'
import type { PartnerTerms } from '../../src/types/onboarding'

/** Title and text of each document. */
const documentTexts = {
  agreement: ['开户许可协议', '商户同意由支付机构开立结算账户，并保证所提供的资料真实有效。'],
  attorney: ['结算委托书', '商户委托平台将订单中属于商户的款项分账至其结算账户。'],
}
type DocumentName = keyof typeof documentTexts

const DOCUMENTS_PATH = '/partner/documents'
export const documentUrls = Object.fromEntries(
  Object.keys(documentTexts).map((name) => [name, `${DOCUMENTS_PATH}/${name}.pdf`]),
) as Pick<PartnerTerms, DocumentName>

/** Encodes text as UTF-16 code units in hexadecimal, as the font of the PDF requires. */
const toHex = (text: string) =>
  [...text].map((character) => character.charCodeAt(0).toString(16).padStart(4, '0')).join('')

/** Creates a one-page PDF to sign. It uses a font that PDF viewers provide, so that none has to be embedded. */
function createPdf([title, ...lines]: string[]): string {
  const rows = [...lines, '', '签字：', '日期：'].map((line) => `0 -32 Td <${toHex(line)}> Tj`)
  const drawing = `BT /F 20 Tf 72 740 Td <${toHex(title!)}> Tj /F 12 Tf ${rows.join(' ')} ET`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>',
    `<</Length ${drawing.length}>>stream\n${drawing}\nendstream`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[6 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>/FontDescriptor 7 0 R>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 4/FontBBox[0 -200 1000 900]/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>',
  ]
  let file = '%PDF-1.4\n'
  const offsetEntries = objects.map((object, index) => {
    const offset = file.length
    file += `${index + 1} 0 obj${object}\nendobj\n`
    return `${String(offset).padStart(10, '0')} 00000 n \n`
  })
  const offsetTable = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${offsetEntries.join('')}`
  return `${file}${offsetTable}trailer<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`
}

export function documentRoutes(app: Hono) {
  app.get(`${DOCUMENTS_PATH}/:name{(agreement|attorney)\\.pdf}`, (c) => {
    const name = c.req.param('name').slice(0, -'.pdf'.length) as DocumentName
    return c.body(createPdf(documentTexts[name]), 200, { 'content-type': 'application/pdf' })
  })
}
