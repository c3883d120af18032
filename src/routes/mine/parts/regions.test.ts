import { expect, test } from 'vitest'
import { regionsIn } from './regions'

test.each([
  ['浙江省杭州市拱墅区示例直街 18 号', ['浙江省', '杭州市', '拱墅区']],
  ['上海市静安区示例路 8 号', ['上海市', '静安区']],
  ['新疆维吾尔自治区伊犁哈萨克自治州新源县示例路', ['新疆维吾尔自治区', '伊犁哈萨克自治州', '新源县']],
  ['山东省青岛市市北区', ['山东省', '青岛市', '市北区']],
  ['Somewhere', []],
])('extracts the regions from %s', (address, regions) => {
  expect(regionsIn(address)).toEqual(regions)
})
