import { expect, test } from 'vitest'
import { connect } from '../../tests/support/app'
import { recognise_licence } from '@/types/endpoints'
import { recogniseLicence } from './recognition'

/** Result for documents that don't expire. */
const NO_EXPIRY = '9999-12-31'

test.each([
  [{ 有效期: '2031年5月3日', 有效期起始日期: '2021年12月13日' }, ['2031-05-03', '2021-12-13']],
  [{ 有效期: '长期', 有效期起始日期: '无', 核准日期: '2021年05月03日' }, [NO_EXPIRY, '2021-05-03']],
  [{ 有效期: '无', 核准日期: '2021年5月3日' }, [NO_EXPIRY, '2021-05-03']],
  [{ 有效期: '2018年04月02日至2038年04月01日', 核准日期: '20180402' }, [undefined, '2018-04-02']], // a period isn't a date
])(
  'returns the expiry date and start date of a business licence with these texts: %o',
  async (printedTexts, [expiryDate, startDate]) => {
    const wordsResult = Object.entries(printedTexts).map(([name, text]) => [name, { words: text }])
    connect().network.responses[recognise_licence] = { words_result: Object.fromEntries(wordsResult) }
    expect(await recogniseLicence('/licence.png', NO_EXPIRY)).toMatchObject({
      socialCreditCodeExpires: expiryDate,
      socialCreditStartExpires: startDate,
    })
  },
)
