import { NewsKind, WantedType } from '@/types/news'

export function articleTypeName(kind: number, purchaseType?: string): string {
  if (kind === NewsKind.calendar) return '日历信息'
  if (kind === NewsKind.rankingSummary) return '排行榜总结'
  if (kind === NewsKind.wanted) return Number(purchaseType) === WantedType.record ? '唱片求购' : '周边求购'
  return '投稿信息'
}
