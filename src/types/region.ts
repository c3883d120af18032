import type { Id } from './account'

/** Province, city or district. */
export interface RegionNode {
  label: string
  value: Id
  nodes?: RegionNode[]
}

/** Node of a tree of regions or of merchant categories. */
export interface CodeNode {
  name: string
  code: Id
  children?: CodeNode[]
}
