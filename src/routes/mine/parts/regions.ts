/**
 * Returns province, city and district from the start of a map address: "上海市静安区示例路 8 号" gives 上海市 and 静安区. Later parts
 * of the text that end with one of these characters match as well.
 */
export const regionsIn = (address: string): string[] => address.match(/.+?(?:省|市|自治区|自治州|县|区)/g) ?? []
