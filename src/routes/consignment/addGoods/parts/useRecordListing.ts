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
function categoriesOf(version: ChosenRecord['recordVersionObj'], allCategories: ProductCategory[]) {
  const formats = listFromJson<{ dictName?: string }>(version?.fieldMap?.album_properties)
  return allCategories.filter(({ title }) => formats.some(({ dictName }) => dictName === title))
}

/** Returns an array with the stored grade, or an empty one if the dictionary no longer contains it. */
const selectedGradeIds = (grades: DictEntry[], storedId?: Id) =>
  grades.map(({ id }) => id).filter((id) => String(id) === String(storedId))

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
  /**
   * Whether title and categories still have to be updated to the chosen record. The record picker sets this to true.
   */
  const isUpdateTitle = ref(isRecordFixed)

  /** Category ids, each in an array of its own, as the server expects them. */
  const categoryList = ref<Id[][]>([])
  const cateName = ref('')
  const categoryId = ref<Id>()
  /** Condition of the sleeve and of the record itself. Each array contains the id of the selected grade, if any. */
  const grades = reactive({ sleeve: [] as number[], disc: [] as number[] })
  const appraisal = reactive(appraisalOf({}))

  const requiredData = useResource(
    combineRequests({
      sleeveGrades: createDictionaryLoader('loose_score'),
      discGrades: createDictionaryLoader('record_score'),
      async shippingCosts() {
        const response = await call('GET', library_freight)
        return response.ok ? { ok: true, data: response.data ?? {} } : response
      },
      async allCategories() {
        const response = await call('GET', product_categories, { pid: 0, isRecommend: 0 })
        return response.ok ? { ok: true, data: response.data ?? [] } : response
      },
    }),
  )

  const form = useListingForm({
    id,
    searchType: ListingKind.records,
    isPostage: 1,
    sendsUpdateFieldsForNew: true,
    requiredData,
    fillSpecificFields(stored): void {
      const { sleeveGrades, discGrades, shippingCosts } = requiredData.data!
      Object.assign(appraisal, appraisalOf(shippingCosts, stored))
      if (stored) fillRecord(stored)
      const { coatRating, recordRating } = stored?.productLibrary ?? {}
      grades.sleeve = selectedGradeIds(sleeveGrades, coatRating)
      grades.disc = selectedGradeIds(discGrades, recordRating)
    },
    findProblem: (): string | undefined =>
      firstErrorMessage(
        [!recordObj.value || !recordVersionObj.value, '请选择唱片'],
        [!form.sale.title.trim(), '请填写商品标题'],
        [!form.pictures.list.length, '请上传商品图'],
        ...priceAndStockChecks(form.sale),
        [!categoryList.value.length || !cateName.value, '请选择商品分类'],
        [!grades.sleeve.length, '请选择外包装新旧度'],
        [!grades.disc.length, '请选择唱片新旧度'],
        postageCheck(form.sale),
        dateCheck(form.sale),
        [appraisal.isPaidBySeller && !appraisal.serviceIds.length, '请选择鉴定内容'],
      ),
    getSpecificFields: (stored): ListingDraft => ({
      recordLibraryPid: recordObj.value?.id,
      recordLibraryId: recordVersionObj.value?.id,
      brief: form.sale.title.trim(),
      categoryList: categoryList.value,
      cateName: cateName.value,
      categoryId: categoryId.value,
      coatRating: grades.sleeve[0],
      recordRating: grades.disc[0],
      // 1: sold with an appraisal.
      isAppraisal: stored ? stored.isAppraisal : 1,
      ...appraisalFields(appraisal),
    }),
  })

  function fillRecord(stored: StoredListing) {
    // Postage is optional here, so 0 becomes an empty field.
    if (Number(form.sale.postage) === 0) form.sale.postage = ''
    const { library, recordLibrary: version } = stored
    recordObj.value = library
    recordVersionObj.value = version && { id: version.id, name: version.title, fieldMap: version.fieldMap }
    starObjList.value = version ? artistsOf(version) : []
    categoryId.value = stored.categoryId
    cateName.value = stored.cateName ?? ''
    const singleCategory = stored.categoryId ? [[stored.categoryId]] : []
    categoryList.value = stored.category?.length ? stored.category : singleCategory
  }

  const derivedCategories = computed(() => categoriesOf(recordVersionObj.value, requiredData.data?.allCategories ?? []))
  watch(
    () => form.isReady && isUpdateTitle.value && recordVersionObj.value,
    (version) => {
      if (!version) return
      isUpdateTitle.value = false
      form.sale.title = titleOf(version)
      cateName.value = derivedCategories.value.map(({ title }) => title).join()
      categoryList.value = derivedCategories.value.map((it) => [it.id])
      categoryId.value = undefined
    },
  )

  /** Read and written by the category picker and the description editor. */
  const params = computed({
    get: () => ({ cateName: cateName.value, categoryId: categoryId.value, editorContent: form.editorContent }),
    set(next) {
      form.editorContent = next.editorContent ?? ''
      const isSameCategory = next.categoryId === categoryId.value && next.cateName === cateName.value
      if (isSameCategory || next.categoryId === undefined) return
      categoryId.value = next.categoryId
      cateName.value = next.cateName ?? ''
      categoryList.value = [[next.categoryId]]
    },
  })

  return {
    form,
    requiredData,
    grades,
    appraisal,
    couriers: computed(() => couriersOf(requiredData.data?.shippingCosts ?? {})),
    /** The form was opened from a version page, so the user can't choose another record. */
    isRecordFixed,
    /** The version's formats determine the categories, so the user can't choose others. */
    isCategoryFixed: computed(
      () =>
        derivedCategories.value.length > 0 &&
        derivedCategories.value.map((category) => category.id).join() === categoryList.value.join(),
    ),
    /** For the record and category pickers and the description editor. */
    exposedFields: { recordObj, recordVersionObj, starObjList, isUpdateTitle, params },
  }
}
