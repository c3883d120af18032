import type { MomentCategory } from '../../src/types/moments'

/** Categories of community posts (`treeId`). */
export const categories: MomentCategory[] = '晒碟开箱、版本考据、聆听笔记、器材保养、淘碟见闻、演出现场、封面设计、闲聊'
  .split('、')
  .map((name, index) => ({ id: index + 1, name }))
