import { computed, reactive, toRef } from 'vue'
import { isNamed, useDictionary } from '@/utils/dictionaries'
import { bothNames } from '@/catalogue/entryTexts'
import type { FilterState } from '@/catalogue/filterState'
import { dropFilter } from '@/catalogue/selectTypeList'
import type { DictEntry } from '@/types/catalogue'
import {
  selectedFilterId,
  dictFilter,
  nameOf,
  offeredItems,
  yearFilter,
  type ListFilter,
} from '@/catalogue/listFilters'

/** Filters of the record list: `quickFilters` next to the search box, applied immediately, and `all` in the filter sheet. */
export function useRecordFilters(applied: FilterState, pending: FilterState) {
  const genres = useDictionary('music_type')
  const styles = useDictionary('music_style')
  const languages = useDictionary('recording_languages', { includes: isNamed, when: () => applied.sugType !== 2 })
  const officialLanguages = useDictionary('language_other', { when: () => applied.sugType === 2 })

  function genreAndStyle(filterState: FilterState): [genre: ListFilter, style: ListFilter] {
    const list = toRef(filterState, 'selectTypeList')
    const genre = dictFilter(list, 'music_type', genres, {
      title: '音乐类型',
      english: 'Genres',
      name: bothNames,
      first: 10,
      all: '全部类型',
    })
    const isOfGenre = ({ parentId }: DictEntry) => [0, parentId].includes(selectedFilterId(list.value, 'music_type'))
    const style = dictFilter(list, 'music_style', styles, {
      title: '音乐风格',
      english: 'Styles',
      name: bothNames,
      first: 10,
      all: '全部风格',
      offers: isOfGenre,
    })
    const { choose } = genre
    genre.choose = (id) => {
      choose(id)
      // A style of another genre would match nothing, and the filter bar doesn't show the chosen style.
      if (!styles.items.some((it) => it.id === style.chosen && isOfGenre(it))) dropFilter(list.value, 'music_style')
    }
    return [genre, style]
  }

  function language(filterState: FilterState, title: string, offers: (item: DictEntry) => boolean): ListFilter {
    const dictionary = computed(() => (applied.sugType === 2 ? officialLanguages : languages))
    return reactive({
      title,
      english: 'Languages',
      name: nameOf,
      first: 15,
      all: computed(() => (applied.recommendLanguage ? undefined : '全部语种')),
      dictionary,
      items: computed(() => offeredItems(dictionary.value.items, filterState.language, offers)),
      chosen: toRef(filterState, 'language'),
      choose: (id: number) => void (filterState.language = id),
    })
  }
  /** Official picks have a dictionary of their own, in which all languages are common. */
  const isCommon = ({ isRecommend }: DictEntry) => isRecommend === 1 || applied.sugType === 2

  return {
    quickFilters: [
      yearFilter(toRef(applied, 'selectTypeList')),
      genreAndStyle(applied)[0],
      language(applied, '常用语种', isCommon),
    ],
    all: [...genreAndStyle(pending), language(pending, '语种', () => true)],
  }
}
