import type { ProductCategory } from '../../src/types/shop'

interface TopCategory {
  /** Name of the drawing used as the icon. */
  drawing: string
  subcategories: string[]
  /** The category's products are copies of catalogue versions. */
  isRecord?: true
}

/**
 * Top-level categories by name. Those of records have the names of the catalogue's formats, by which the form for new
 * listings finds them.
 */
const topCategories: Record<string, TopCategory> = {
  黑胶唱片LP: { drawing: 'record', subcategories: ['LP', 'EP与单曲', '黑胶套装'], isRecord: true },
  CD唱片: { drawing: 'cd', subcategories: ['CD', 'SACD'], isRecord: true },
  盒式磁带: { drawing: 'cassette', subcategories: ['盒式磁带'], isRecord: true },
  服饰: { drawing: 'shirt', subcategories: ['T恤', '帆布袋'] },
  印刷品: { drawing: 'poster', subcategories: ['海报'] },
  唱片养护: { drawing: 'cleaning', subcategories: ['清洁用品', '唱针与唱垫'] },
  音响器材: { drawing: 'turntable', subcategories: ['唱机', '音箱', '耳机'] },
  收纳: { drawing: 'crate', subcategories: ['唱片箱'] },
  生活用品: { drawing: 'mug', subcategories: ['杯具', '其他'] },
}

/** Drawings of subcategories whose icon differs from that of their top-level category. An empty text means no icon. */
const subcategoryDrawings: Record<string, string> = {
  帆布袋: 'tote',
  唱针与唱垫: 'stylus',
  音箱: 'speaker',
  耳机: 'headphones',
  其他: '',
}

const topCategoryNames = Object.keys(topCategories)
const topCategoryId = (name: string) => topCategoryNames.indexOf(name) + 1

/** All categories, each top-level category before its subcategories. */
export const categories: ProductCategory[] = topCategoryNames.flatMap((title) => {
  const id = topCategoryId(title)
  const { drawing, subcategories } = topCategories[title]!
  const iconUrl = (name: string) => name && `/pictures/goods/${name}-${id}.svg`
  return [
    { id, title, pid: 0, icon: iconUrl(drawing) },
    ...subcategories.map((subcategory, index) => ({
      id: id * 100 + index + 1,
      title: subcategory,
      pid: id,
      icon: iconUrl(subcategoryDrawings[subcategory] ?? drawing),
    })),
  ]
})

export function isRecordCategory({ id, pid }: ProductCategory): boolean {
  const topCategoryName = topCategoryNames[(pid || id) - 1]!
  return topCategories[topCategoryName]?.isRecord === true
}

export const recommendedCategories = categories
  .filter((it) => it.pid === 0 && !isRecordCategory(it))
  .map(({ id, title }) => ({ id, name: title }))

/**
 * Returns the id of a subcategory. Throws if there is none, so that a typo in the samples stops the server at startup.
 */
export function subcategoryId(title: string): number {
  const category = categories.find((it) => it.pid > 0 && it.title === title)
  if (!category) throw new Error(`No product category "${title}"`)
  return category.id
}

/** Returns the response field `categoryNames`: the category's name and that of its top-level category, if any. */
export function categoryNames(id: number) {
  const category = categories.find((it) => it.id === id)
  const parent = categories.find((it) => it.id === category?.pid)
  return category ? [{ name: category.title, pName: parent?.title }] : []
}
