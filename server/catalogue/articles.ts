import type { News } from '../../src/types/news'
import type { Row } from '../table'

/** Stored fields of an article. `toArticleResponse` adds the others. */
export type ArticleFields = Omit<News, 'id' | 'recordLibrary' | 'typeName' | 'authenticationMsg'> & {
  recordLibraryId?: number
}
export type Article = Readonly<Row<ArticleFields>>
