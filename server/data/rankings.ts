import type { RankNode } from '../../src/types/catalogue'
import { timeText, fromNow } from './time'

/** Languages, their tabs, and the boards under them; a language may have its boards at once. */
const tree: Record<string, string[] | Record<string, string[]>> = {
  华语: {
    年度: ['年度专辑', '年度新人', '年度封面'],
    类型: ['民谣 & 弹唱', '独立摇滚', '爵士与灵魂', '器乐'],
    收藏: ['值得等的再版', '最难找的首版', '乐迷手里最多的'],
  },
  英语: {
    年代: ['六十年代', '七十年代', '八十年代', '九十年代'],
    类型: ['R&B', 'Jazz', 'Folk & Country'],
  },
  日语: { 类型: ['City Pop', '氛围与环境', '乐队'], 年度: ['年度专辑'] },
  韩语: ['深夜 R&B', '独立民谣', '新人'],
  法语: ['香颂', '电子'],
}

interface Node extends RankNode {
  pid: number
}

/** Nodes get their ids in the order in which the tree names them. */
function nodes(): Node[] {
  const all: Node[] = []
  const add = (name: string, pid: number, isBoard = false) => {
    const id = all.length + 1
    all.push({ id, pid, name, ...(isBoard && { createDate: timeText(fromNow(-(id % 9) - 1)).slice(0, 10) }) })
    return id
  }
  for (const [language, below] of Object.entries(tree)) {
    const id = add(language, 0)
    if (Array.isArray(below)) for (const board of below) add(board, id, true)
    else
      for (const [tab, boards] of Object.entries(below)) {
        const tabId = add(tab, id)
        for (const board of boards) add(board, tabId, true)
      }
  }
  return all
}
export const rankNodes = nodes()
