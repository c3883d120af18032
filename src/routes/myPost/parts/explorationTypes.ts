import { NewsKind } from '@/types/news'

/** The categories of the exploration section ("深度探索") are article types of their own, from 2 to 13. */
export const isExplorationType = (type: number) => type > NewsKind.calendar && type < NewsKind.musicNews

/** Category preselected for new articles in the exploration section. */
export const DEFAULT_EXPLORATION_TYPE = 3
