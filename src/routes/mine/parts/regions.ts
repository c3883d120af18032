/**
 * Returns the province, city and district in a map address: "上海市静安区示例路 8 号" gives 上海市 and 静安区. Street names that
 * contain 省, 市, 县 or 区 give additional, wrong entries.
 */
export const regionsIn = (address: string): string[] => address.match(/.+?(?:省|市|自治区|自治州|县|区)/g) ?? []
