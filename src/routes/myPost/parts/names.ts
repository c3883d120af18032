/** Names of a record or version. */
export interface Names {
  /** Name in the original language. */
  name: string
  chineseName: string
  englishName: string
}
