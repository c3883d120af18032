/**
 * Returns the province, city and district of an address from the map. A street name that contains 省, 市, 县 or 区 gives an
 * additional, wrong entry.
 */
export const regionsIn = (address: string): string[] => address.match(/.+?(?:省|市|自治区|自治州|县|区)/g) ?? []
