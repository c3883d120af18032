import type { News } from '../../src/types/news'
import type { Row } from '../table'

/** An article as it is kept; what else pages read of it is worked out for each answer. */
export type StoredNews = Omit<News, 'id' | 'recordLibrary' | 'typeName' | 'authenticationMsg'> & {
  recordLibraryId?: number
}
export type Article = Readonly<Row<StoredNews>>
