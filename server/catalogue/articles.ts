import type { News } from '../../src/types/news'
import type { Row } from '../table'

/** Stored fields of an article (`News` in the API). `toArticleResponse` adds the other fields of the response. */
export type ArticleFields = Omit<News, 'id' | 'recordLibrary' | 'typeName' | 'authenticationMsg'> & {
  recordLibraryId?: number
}
export type Article = Readonly<Row<ArticleFields>>
