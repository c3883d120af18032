export interface Names {
  name: string
  chineseName: string
  englishName: string
}
