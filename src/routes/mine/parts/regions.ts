/**
 * Returns the province, city and district of an address from the map: for "上海市静安区示例路 8 号", 上海市 and 静安区. If the name
 * of the street contains 省, 市, 县 or 区, the result has an additional, wrong entry.
 */
export const regionsIn = (address: string): string[] => address.match(/.+?(?:省|市|自治区|自治州|县|区)/g) ?? []
