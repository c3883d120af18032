import { NewsKind, WantedType } from '@/types/news'

export function articleTypeName(articleType: number, purchaseType?: string): string {
  if (articleType === NewsKind.calendar) return '日历信息'
  if (articleType === NewsKind.rankingSummary) return '排行榜总结'
  if (articleType === NewsKind.wanted) return Number(purchaseType) === WantedType.record ? '唱片求购' : '周边求购'
  return '投稿信息'
}
