/**
 * The regions with which an address on the map begins: province, city, district, and whatever else of the text ends like
 * one of them. "上海市静安区示例路 8 号" gives 上海市 and 静安区.
 */
export const regionsIn = (address: string): string[] => address.match(/.+?(?:省|市|自治区|自治州|县|区)/g) ?? []
