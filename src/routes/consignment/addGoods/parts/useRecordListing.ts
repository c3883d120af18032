import { computed, reactive, ref, watch } from 'vue'
import { joinNonEmpty } from '@/catalogue/entryTexts'
import { artistsOf } from '@/catalogue/recordNames'
import { firstErrorMessage } from '@/forms/checks'
import { useResource } from '@/kit/resource'
import { call } from '@/kit/http'
import { useFieldsBelow } from '@/kit/pages'
import { combineRequests } from '@/kit/combineRequests'
import type { Id } from '@/types/account'
import type { DictEntry } from '@/types/catalogue'
import type { RecordForm } from '@/types/catalogueForms'
import type { ListingDraft, StoredListing } from '@/types/consignment'
import { library_freight, product_categories } from '@/types/endpoints'
import { ListingKind, type ProductCategory } from '@/types/shop'
import { createDictionaryLoader } from '@/utils/dictionaries'
import { listFromJson } from '@/utils/json'
import { dateCheck, priceAndStockChecks, postageCheck } from '../../parts/sale'
import { useListingForm } from '../../parts/useListingForm'
import { appraisalFields, appraisalOf, couriersOf } from './appraisal'

type ChosenRecord = Pick<RecordForm, 'recordObj' | 'recordVersionObj' | 'starObjList'>

/** Returns the shop categories that have the same names as the version's formats. */
function categoriesOf(version: ChosenRecord['recordVersionObj'], all: ProductCategory[]) {
  const formats = listFromJson<{ dictName?: string }>(version?.fieldMap?.album_properties)
  return all.filter(({ title }) => formats.some(({ dictName }) => dictName === title))
}

/** Returns the stored grade if the dictionary still contains it. */
const gradeIn = (grades: DictEntry[], stored?: Id) =>
  grades.map(({ id }) => id).filter((id) => String(id) === String(stored))

/** Joins all names of a version. The result may exceed the maximum length of a typed title. */
const titleOf = ({ name, fieldMap }: NonNullable<ChosenRecord['recordVersionObj']>) =>
  joinNonEmpty([name, fieldMap?.chineseName, fieldMap?.englishName], '/')

/** Form state of a record listing. When `from` is the version page, the record is taken from that page. */
export function useRecordListing({ id, from }: { id?: string; from?: string }) {
  const versionPage = from === 'library/version/index' ? useFieldsBelow<ChosenRecord>() : undefined
  const isRecordFixed = Boolean(versionPage?.recordObj && versionPage.recordVersionObj)
  const recordObj = ref(versionPage?.recordObj)
  const recordVersionObj = ref(versionPage?.recordVersionObj)
  const starObjList = ref(versionPage?.starObjList ?? [])
  /** True after the user has chosen another record, until title and categories have been derived from that record. */
  const isUpdateTitle = ref(isRecordFixed)

  const categories = ref<Id[][]>([])
  const cateName = ref('')
  const categoryId = ref<Id>()
  /** Ids from the two dictionaries of grades, at most one each. */
  const grades = reactive({ coat: [] as number[], record: [] as number[] })
  const appraisal = reactive(appraisalOf({}))

  const requiredData = useResource(
    combineRequests({
      coats: createDictionaryLoader('loose_score'),
      records: createDictionaryLoader('record_score'),
      async fees() {
        const response = await call('GET', library_freight)
        return response.ok ? { ok: true, data: response.data ?? {} } : response
      },
      async categories() {
        const response = await call('GET', product_categories, { pid: 0, isRecommend: 0 })
        return response.ok ? { ok: true, data: response.data ?? [] } : response
      },
    }),
  )

  const listing = useListingForm({
    id,
    searchType: ListingKind.records,
    isPostage: 1,
    sendsUpdateFieldsForNew: true,
    requiredData,
    fill(stored): void {
      const { coats, records, fees } = requiredData.data!
      Object.assign(appraisal, appraisalOf(fees, stored))
      if (stored) fillRecord(stored)
      const { coatRating, recordRating } = stored?.productLibrary ?? {}
      grades.coat = gradeIn(coats, coatRating)
      grades.record = gradeIn(records, recordRating)
    },
    problem: (): string | undefined =>
      firstErrorMessage(
        [!recordObj.value || !recordVersionObj.value, '请选择唱片'],
        [!listing.sale.title.trim(), '请填写商品标题'],
        [!listing.pictures.list.length, '请上传商品图'],
        ...priceAndStockChecks(listing.sale),
        [!categories.value.length || !cateName.value, '请选择商品分类'],
        [!grades.coat.length, '请选择外包装新旧度'],
        [!grades.record.length, '请选择唱片新旧度'],
        postageCheck(listing.sale),
        dateCheck(listing.sale),
        [appraisal.isPaidBySeller && !appraisal.serviceIds.length, '请选择鉴定内容'],
      ),
    fields: (stored): ListingDraft => ({
      recordLibraryPid: recordObj.value?.id,
      recordLibraryId: recordVersionObj.value?.id,
      brief: listing.sale.title.trim(),
      categoryList: categories.value,
      cateName: cateName.value,
      categoryId: categoryId.value,
      coatRating: grades.coat[0],
      recordRating: grades.record[0],
      isAppraisal: stored ? stored.isAppraisal : 1,
      ...appraisalFields(appraisal),
    }),
  })

  function fillRecord(stored: StoredListing) {
    // Postage is optional here, so 0 becomes an empty field.
    if (Number(listing.sale.postage) === 0) listing.sale.postage = ''
    const { library, recordLibrary: version } = stored
    recordObj.value = library
    recordVersionObj.value = version && { id: version.id, name: version.title, fieldMap: version.fieldMap }
    starObjList.value = version ? artistsOf(version) : []
    categoryId.value = stored.categoryId
    cateName.value = stored.cateName ?? ''
    categories.value = stored.category?.length ? stored.category : stored.categoryId ? [[stored.categoryId]] : []
  }

  const derivedCategories = computed(() => categoriesOf(recordVersionObj.value, requiredData.data?.categories ?? []))
  watch(
    () => listing.isReady && isUpdateTitle.value && recordVersionObj.value,
    (version) => {
      if (!version) return
      isUpdateTitle.value = false
      listing.sale.title = titleOf(version)
      cateName.value = derivedCategories.value.map(({ title }) => title).join()
      categories.value = derivedCategories.value.map((it) => [it.id])
      categoryId.value = undefined
    },
  )

  /** Written by the picker pages for the category and the description. */
  const params = computed({
    get: () => ({ cateName: cateName.value, categoryId: categoryId.value, editorContent: listing.editorContent }),
    set(next) {
      listing.editorContent = next.editorContent ?? ''
      const isSame = next.categoryId === categoryId.value && next.cateName === cateName.value
      if (isSame || next.categoryId === undefined) return
      categoryId.value = next.categoryId
      cateName.value = next.cateName ?? ''
      categories.value = [[next.categoryId]]
    },
  })

  return {
    listing,
    requiredData,
    grades,
    appraisal,
    couriers: computed(() => couriersOf(requiredData.data?.fees ?? {})),
    /** The version page has passed the record, so it can't be changed. */
    isRecordFixed,
    /** The categories are those derived from the record, so there is nothing to choose. */
    hasDerivedCategories: computed(
      () =>
        derivedCategories.value.length > 0 &&
        derivedCategories.value.map(({ id: own }) => own).join() === categories.value.join(),
    ),
    exposedFields: { recordObj, recordVersionObj, starObjList, isUpdateTitle, params },
  }
}
