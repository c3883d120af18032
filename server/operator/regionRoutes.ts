import { useCascaderAreaData } from '@vant/area-data'
import { area_list } from '../../src/types/endpoints'
import type { RegionNode } from '../../src/types/region'
import type { Endpoints } from '../endpoints'

type Area = ReturnType<typeof useCascaderAreaData>[number]

const toRegionNodes = (areas: Area[]): RegionNode[] =>
  areas.map(({ text, value, children = [] }) => ({ label: text, value, nodes: toRegionNodes(children) }))

const regions = toRegionNodes(useCascaderAreaData())

export function regionRoutes({ get }: Endpoints) {
  get(area_list, () => regions)
}
