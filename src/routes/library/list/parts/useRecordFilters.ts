import { computed, reactive, toRef } from 'vue'
import { isSpecificEntry, useDictionary } from '@/utils/dictionaries'
import { bothNames } from '@/catalogue/entryTexts'
import type { FilterState } from '@/catalogue/filterState'
import { removeFilter } from '@/catalogue/selectTypeList'
import type { DictEntry } from '@/types/catalogue'
import {
  selectedFilterId,
  dictFilter,
  formatDictName,
  availableItems,
  yearFilter,
  type ListFilter,
} from '@/catalogue/listFilters'

/** Filters of the record list: `quickFilters` next to the search box, applied immediately, and `all` in the filter sheet. */
export function useRecordFilters(appliedFilters: FilterState, pendingFilters: FilterState) {
  const genres = useDictionary('music_type')
  const styles = useDictionary('music_style')
  const languages = useDictionary('recording_languages', {
    includes: isSpecificEntry,
    shouldLoad: () => appliedFilters.sugType !== 2,
  })
  const officialLanguages = useDictionary('language_other', { shouldLoad: () => appliedFilters.sugType === 2 })

  function createGenreAndStyleFilters(filterState: FilterState): [genre: ListFilter, style: ListFilter] {
    const list = toRef(filterState, 'selectTypeList')
    const genre = dictFilter(list, 'music_type', genres, {
      title: '音乐类型',
      english: 'Genres',
      formatItem: bothNames,
      initialItemCount: 10,
      showAllText: '全部类型',
    })
    const isOfGenre = ({ parentId }: DictEntry) => [0, parentId].includes(selectedFilterId(list.value, 'music_type'))
    const style = dictFilter(list, 'music_style', styles, {
      title: '音乐风格',
      english: 'Styles',
      formatItem: bothNames,
      initialItemCount: 10,
      showAllText: '全部风格',
      isAvailable: isOfGenre,
    })
    const { choose } = genre
    genre.choose = (id) => {
      choose(id)
      // A style of another genre would match nothing, and the filter bar doesn't show the chosen style.
      if (!styles.items.some((it) => it.id === style.selection && isOfGenre(it)))
        removeFilter(list.value, 'music_style')
    }
    return [genre, style]
  }

  function createLanguageFilter(
    filterState: FilterState,
    title: string,
    isAvailable: (item: DictEntry) => boolean,
  ): ListFilter {
    const dictionary = computed(() => (appliedFilters.sugType === 2 ? officialLanguages : languages))
    return reactive({
      title,
      english: 'Languages',
      formatItem: formatDictName,
      initialItemCount: 15,
      showAllText: computed(() => (appliedFilters.recommendLanguage ? undefined : '全部语种')),
      dictionary,
      items: computed(() => availableItems(dictionary.value.items, filterState.languageId, isAvailable)),
      selection: toRef(filterState, 'languageId'),
      choose: (id: number) => void (filterState.languageId = id),
    })
  }
  /** Official picks have a dictionary of their own, in which all languages are common. */
  const isCommon = ({ isRecommend }: DictEntry) => isRecommend === 1 || appliedFilters.sugType === 2

  return {
    quickFilters: [
      yearFilter(toRef(appliedFilters, 'selectTypeList')),
      createGenreAndStyleFilters(appliedFilters)[0],
      createLanguageFilter(appliedFilters, '常用语种', isCommon),
    ],
    sheetFilters: [
      ...createGenreAndStyleFilters(pendingFilters),
      createLanguageFilter(pendingFilters, '语种', () => true),
    ],
  }
}
