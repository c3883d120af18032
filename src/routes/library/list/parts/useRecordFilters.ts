import { computed, reactive, toRef } from 'vue'
import { isSpecificItem, useDictionary } from '@/utils/dictionaries'
import { formatBothNames } from '@/catalogue/entryTexts'
import type { FilterState } from '@/catalogue/filterState'
import { PickSource } from '@/catalogue/picks'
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

/**
 * Filters of the record list. `quickFilters` are in the filter bar below the search box and change `appliedFilters`.
 * `sheetFilters` are in the filter sheet and change `pendingFilters`.
 */
export function useRecordFilters(appliedFilters: FilterState, pendingFilters: FilterState) {
  const genres = useDictionary('music_type')
  const styles = useDictionary('music_style')
  const languages = useDictionary('recording_languages', {
    filter: isSpecificItem,
    shouldLoad: () => appliedFilters.sugType !== PickSource.operator,
  })
  const operatorPickLanguages = useDictionary('language_other', {
    shouldLoad: () => appliedFilters.sugType === PickSource.operator,
  })

  function createGenreAndStyleFilters(filterState: FilterState): { genre: ListFilter; style: ListFilter } {
    const selectTypeList = toRef(filterState, 'selectTypeList')
    const genre = dictFilter(selectTypeList, 'music_type', genres, {
      title: '音乐类型',
      english: 'Genres',
      formatItem: formatBothNames,
      initialItemCount: 10,
      showAllText: '全部类型',
    })
    /** Whether a style belongs to the selected genre. Without a selected genre, every style does. */
    const isInSelectedGenre = ({ parentId }: DictEntry) => {
      const genreId = selectedFilterId(selectTypeList.value, 'music_type')
      return genreId === 0 || genreId === parentId
    }
    const style = dictFilter(selectTypeList, 'music_style', styles, {
      title: '音乐风格',
      english: 'Styles',
      formatItem: formatBothNames,
      initialItemCount: 10,
      showAllText: '全部风格',
      isAvailable: isInSelectedGenre,
    })
    const chooseGenre = genre.choose
    genre.choose = (id) => {
      chooseGenre(id)
      // A style of another genre would match no record. The user couldn't see why, as the filter bar shows no styles.
      if (!styles.items.some((it) => it.id === style.selection && isInSelectedGenre(it)))
        removeFilter(selectTypeList.value, 'music_style')
    }
    return { genre, style }
  }

  function createLanguageFilter(
    filterState: FilterState,
    title: string,
    isAvailable: (item: DictEntry) => boolean,
  ): ListFilter {
    const dictionary = computed(() =>
      appliedFilters.sugType === PickSource.operator ? operatorPickLanguages : languages,
    )
    return reactive({
      title,
      english: 'Languages',
      formatItem: formatDictName,
      initialItemCount: 15,
      // No expand button while a language for the operator's picks is selected.
      showAllText: computed(() => (appliedFilters.recommendLanguage ? undefined : '全部语种')),
      dictionary,
      items: computed(() => availableItems(dictionary.value.items, filterState.languageId, isAvailable)),
      selection: toRef(filterState, 'languageId'),
      choose: (id: number) => void (filterState.languageId = id),
    })
  }
  /** The filter bar offers only common languages. For the operator's picks, it offers all. */
  const isInFilterBar = ({ isRecommend }: DictEntry) =>
    isRecommend === 1 || appliedFilters.sugType === PickSource.operator

  const sheetGenreAndStyle = createGenreAndStyleFilters(pendingFilters)
  return {
    quickFilters: [
      yearFilter(toRef(appliedFilters, 'selectTypeList')),
      createGenreAndStyleFilters(appliedFilters).genre,
      createLanguageFilter(appliedFilters, '常用语种', isInFilterBar),
    ],
    sheetFilters: [
      sheetGenreAndStyle.genre,
      sheetGenreAndStyle.style,
      createLanguageFilter(pendingFilters, '语种', () => true),
    ],
  }
}
