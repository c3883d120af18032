import type { Id } from './account'

/** A province, city or district as the server's tree of regions names it. */
export interface RegionNode {
  label: string
  value: Id
  nodes?: RegionNode[]
}

/** The same in the trees of the settlement partner. */
export interface AreaNode {
  name: string
  code: Id
  children?: AreaNode[]
}
