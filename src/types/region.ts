import type { Id } from './account'

/** Province, city or district. */
export interface RegionNode {
  label: string
  value: Id
  nodes?: RegionNode[]
}

/** Province, city, district or merchant category, in the format of the payment partner. */
export interface CodeNode {
  name: string
  code: Id
  children?: CodeNode[]
}
