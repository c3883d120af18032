/** The names of a record or of one of its versions. */
export interface Names {
  name: string
  chineseName: string
  englishName: string
}
