import { PAID_WITH_POINTS, type Product } from '@/types/shop'

/** Whether the product is a copy of a record in the catalogue, as opposed to other merchandise. */
export const isRecordCopy = ({ isPeriphery }: Pick<Product, 'isPeriphery'>) => isPeriphery === 1

/** Whether the product belongs to the points shop, where buyers pay points in addition to the price. */
export const isPointsProduct = ({ mode }: Pick<Product, 'mode'>) => mode === PAID_WITH_POINTS
