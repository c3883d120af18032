import type { Id } from './account'

/** Province, city or district. */
export interface RegionNode {
  label: string
  value: Id
  nodes?: RegionNode[]
}

/** Region or business category in the lists of the payment partner. */
export interface CodeNode {
  name: string
  code: Id
  children?: CodeNode[]
}
