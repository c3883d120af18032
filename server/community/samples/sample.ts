/** A sample post. Likes, views and other missing values are generated. */
export interface SamplePost {
  author: string
  daysAgo: number
  /** Name of the category. */
  category: string
  /** One paragraph per line. */
  text: string
  topic?: string
  /** Title of an album. "removed" links a record that doesn't exist. */
  record?: string
  /** Number of a version of the album; by default, the post is linked to the album itself. */
  version?: number
  /** Defaults to the record's artists. */
  artist?: string
  /** Kinds of generated pictures, separated by spaces. "sleeve" and "disc" are those of the record. */
  pictures?: string
  /** Name of a file in `server/videos/`, without its extension. */
  video?: string
  /** Number of products to link; they are copies of the record. */
  productCount?: number
  /** Options are joined by "、", each followed by its relative number of votes. */
  poll?: { title: string; options: string; daysOpen: number }
  /** Popularity from 0 to 100; defaults to 20. */
  popularity?: number
  /** One comment per line: "name：text". "-" starts a reply to the comment above, "--" an answer to the reply above. */
  comments?: string
  /** Practice question that the post is about. */
  question?: { id: number; title: string }
  /** Id of the original post, which is shown instead of this one. */
  originalPostId?: number
}
