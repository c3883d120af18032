/** A sample post. Likes, views and other missing values are generated. */
export interface SamplePost {
  by: string
  /** Age in days. */
  ago: number
  /** Name of the category. */
  in: string
  /** One paragraph per line. */
  text: string
  topic?: string
  /** Title of an album, and the number of one of its versions. "removed" links a record that doesn't exist. */
  record?: string
  version?: number
  /** Name of an artist; defaults to the record's artists. */
  stars?: string
  /** Kinds of generated pictures, separated by spaces. "sleeve" and "disc" are those of the record. */
  photos?: string
  /** Name of a file in `server/videos/`, without its extension. */
  video?: string
  /** Number of products to link; they are copies of the record. */
  goods?: number
  /**
   * Options are joined by "、", each followed by its relative number of votes. `open` is the number of days until the
   * poll ends.
   */
  poll?: { title: string; options: string; open: number }
  /** Popularity from 0 to 100; defaults to 20. */
  liked?: number
  /** One comment per line: "name：text". "-" starts a reply to the comment above, "--" an answer to the reply above. */
  talk?: string
  /** Practice question that the post is about. */
  about?: { id: number; title: string }
  /** Id of the original post, which is shown instead of this one. */
  standsFor?: number
}
