import { reactive, ref, watch } from 'vue'
import { firstErrorMessage } from '@/forms/checks'
import { useResource } from '@/kit/resource'
import { call, type Outcome } from '@/kit/http'
import { combineRequests } from '@/kit/combineRequests'
import type { Flag, Id } from '@/types/account'
import type { DictEntry } from '@/types/catalogue'
import type { ChosenRecord } from '@/types/catalogueForms'
import { ContentReviewState } from '@/types/contributions'
import { news_info } from '@/types/endpoints'
import { type GoodsCategory, type News, type NewsDraft, NewsKind, WantedType } from '@/types/news'
import { today } from '@/utils/dates'
import { createDictionaryLoader } from '@/utils/dictionaries'
import { fromJson } from '@/utils/json'
import { isExplorationType } from '../../parts/explorationTypes'

export interface ArticleQuery {
  /** One of `NewsKind`, or 2 to 13 for a category of the exploration section. */
  type?: string
  id?: string
  /** Date of a new release calendar entry: "2027-02-03". */
  dateTime?: string
  /** Wanted posts: 1 for a record, 2 for merchandise. */
  purchaseType?: string
  rankId?: string
  rankTitle?: string
}

interface InitialData {
  /** Null for a new article. */
  article: News | null
  explorationCategories: DictEntry[]
  languages: DictEntry[]
  musicTypes: DictEntry[]
}

/** Language or genre of music news. If its checkbox is ticked, the user must select an item. */
export interface CategoryChoice {
  isTicked: boolean
  item?: DictEntry
}

export const goodsName = (purchaseType: number) => (purchaseType === WantedType.record ? '唱片' : '周边')

/** HTML that the editor returns if the user has typed nothing. */
const EMPTY_BODIES = ['', '<p><br></p>']
const loadNoItems = async (): Promise<Outcome<DictEntry[]>> => ({ ok: true, data: [] })
const toItemJson = ({ id, dictName, dictValue, remark }: DictEntry) =>
  JSON.stringify({ id, dictName, dictValue, remark })
const parseCategoryChoice = (json?: string): CategoryChoice => {
  const item = fromJson<DictEntry>(json)
  return { isTicked: item !== undefined, item }
}

export function useArticleForm({ type, id, dateTime, purchaseType, rankId, rankTitle }: ArticleQuery) {
  const initialType = Number(type) || NewsKind.calendar
  const isMusicNews = initialType === NewsKind.musicNews
  const initialData = useResource(
    combineRequests<InitialData>(
      {
        article: id ? () => call('GET', news_info, { id }) : async () => ({ ok: true, data: null }),
        explorationCategories: isExplorationType(initialType)
          ? createDictionaryLoader('deep_exploration')
          : loadNoItems,
        languages: isMusicNews ? createDictionaryLoader('language_other') : loadNoItems,
        musicTypes: isMusicNews ? createDictionaryLoader('music_type') : loadNoItems,
      },
      // If the server refuses this request, the page shows that the article doesn't exist.
      'article',
    ),
  )
  const form = reactive({
    type: initialType,
    title: '',
    pic: '',
    details: '',
    /** Release calendar entries and some other types have no input for this date, but are sent with its initial value. */
    releaseTime: dateTime || today(),
    isAnonymous: 0 as Flag,
    purchaseType: Number(purchaseType) || WantedType.record,
    idealPrice: '',
    language: parseCategoryChoice(),
    musicType: parseCategoryChoice(),
    /** Ranking summaries only: `rankId` and `rankTitle` of the ranking. */
    rankingJson: rankId && JSON.stringify({ rankId, rankTitle }),
  })
  /** Set by the record picker. */
  const recordObj = ref<ChosenRecord>()
  /** Wanted posts only: category of the wanted goods. Set by the category picker. */
  const params = ref<Partial<GoodsCategory>>({})

  function fillForm({ article }: InitialData) {
    if (!article) return
    form.title = article.title ?? ''
    form.pic = article.pic ?? ''
    form.details = article.details ?? ''
    form.releaseTime = dateTime || article.releaseTime || form.releaseTime
    form.isAnonymous = article.isAnonymous ?? 0
    form.purchaseType = Number(purchaseType) || article.purchaseType || WantedType.record
    form.idealPrice = article.idealPrice ?? ''
    form.language = parseCategoryChoice(article.languages)
    form.musicType = parseCategoryChoice(article.musicType)
    form.rankingJson ||= article.params
    recordObj.value = article.recordLibrary ?? undefined
    params.value = fromJson<GoodsCategory>(article.productCategory) ?? {}
  }
  // Only once, so that a reload doesn't overwrite the user's input.
  watch(
    () => initialData.data,
    (data) => data && fillForm(data),
    { once: true },
  )

  const needsRecord = () =>
    form.type === NewsKind.calendar || (form.type === NewsKind.wanted && form.purchaseType === WantedType.record)

  function missingFieldMessage(details: string): string | undefined {
    const { language, musicType } = form
    const isWanted = form.type === NewsKind.wanted
    return firstErrorMessage(
      [needsRecord() && !recordObj.value, '请选择唱片'],
      [isMusicNews && !language.isTicked && !musicType.isTicked, '请至少选择一种资讯分类'],
      [isMusicNews && language.isTicked && !language.item, '请选择语种'],
      [isMusicNews && musicType.isTicked && !musicType.item, '请选择音乐类型'],
      [isWanted && !params.value.categoryId, `请选择求购${goodsName(form.purchaseType)}分类`],
      [isWanted && !form.idealPrice, '请填写你的期望价格'],
      [!form.title.trim(), '请输入标题'],
      [EMPTY_BODIES.includes(details), '请输入内容'],
    )
  }

  function typeSpecificFields(): Partial<NewsDraft> {
    const { language, musicType, releaseTime, idealPrice, rankingJson } = form
    if (form.type === NewsKind.musicNews)
      return {
        ...(language.isTicked && language.item && { languages: toItemJson(language.item) }),
        ...(musicType.isTicked && musicType.item && { musicType: toItemJson(musicType.item) }),
      }
    if (form.type === NewsKind.wanted) {
      const { cateName, categoryId } = params.value
      const productCategory = JSON.stringify({ cateName, categoryId })
      // Wanted posts are published without a review.
      return { state: ContentReviewState.accepted, purchaseType: form.purchaseType, productCategory, idealPrice }
    }
    return rankingJson ? { params: rankingJson } : { releaseTime }
  }
  const createDraft = (details: string): NewsDraft => ({
    ...(id && { id: initialData.data?.article?.id ?? id }),
    type: form.type,
    pic: form.pic,
    title: form.title,
    details,
    isAnonymous: form.isAnonymous,
    ...(needsRecord() && { recordLibraryId: recordObj.value?.id as Id }),
    ...typeSpecificFields(),
  })

  void initialData.load()
  return { initialData, form, recordObj, params, missingFieldMessage, createDraft }
}
