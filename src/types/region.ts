import type { Id } from './account'

/** Province, city or district. */
export interface RegionNode {
  label: string
  value: Id
  nodes?: RegionNode[]
}

/** The same in the region trees of the payment partner. */
export interface AreaNode {
  name: string
  code: Id
  children?: AreaNode[]
}
