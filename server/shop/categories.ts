import type { ProductCategory } from '../../src/types/shop'

interface CategorySample {
  /** The product drawing used as the category's icon. */
  kind: string
  children: string[]
  isRecord?: true
}

/**
 * Subcategories by top-level category. Categories of records have the names of the catalogue's formats, by which the
 * form for new listings finds them.
 */
const tree: Record<string, CategorySample> = {
  黑胶唱片LP: { kind: 'record', children: ['LP', 'EP与单曲', '黑胶套装'], isRecord: true },
  CD唱片: { kind: 'cd', children: ['CD', 'SACD'], isRecord: true },
  盒式磁带: { kind: 'cassette', children: ['盒式磁带'], isRecord: true },
  服饰: { kind: 'shirt', children: ['T恤', '帆布袋'] },
  印刷品: { kind: 'poster', children: ['海报'] },
  唱片养护: { kind: 'cleaning', children: ['清洁用品', '唱针与唱垫'] },
  音响器材: { kind: 'turntable', children: ['唱机', '音箱', '耳机'] },
  收纳: { kind: 'crate', children: ['唱片箱'] },
  生活用品: { kind: 'mug', children: ['杯具', '其他'] },
}

/** Drawings of subcategories whose icon differs from the parent's; 其他 has none. */
const iconDrawings: Record<string, string> = {
  帆布袋: 'tote',
  唱针与唱垫: 'stylus',
  音箱: 'speaker',
  耳机: 'headphones',
  其他: '',
}

const names = Object.keys(tree)
const topCategoryId = (name: string) => names.indexOf(name) + 1

/** All categories, each parent before its children. */
export const categories: ProductCategory[] = names.flatMap((title) => {
  const id = topCategoryId(title)
  const { kind, children } = tree[title]!
  const icon = (drawing: string) => drawing && `/pictures/goods/${drawing}-${id}.svg`
  return [
    { id, title, pid: 0, icon: icon(kind) },
    ...children.map((child, index) => ({
      id: id * 100 + index + 1,
      title: child,
      pid: id,
      icon: icon(iconDrawings[child] ?? kind),
    })),
  ]
})

const topIdOf = ({ id, pid }: ProductCategory) => pid || id
export const isRecordCategory = (category: ProductCategory) => tree[names[topIdOf(category) - 1]!]?.isRecord === true

/** Top-level categories other than records. */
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

export function categoryNames(id: number) {
  const category = categories.find((it) => it.id === id)
  const parent = categories.find((it) => it.id === category?.pid)
  return category ? [{ name: category.title, pName: parent?.title }] : []
}
