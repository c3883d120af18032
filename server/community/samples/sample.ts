/** How the samples write down a post. What they leave out is drawn: likes, views, further votes. */
export interface SamplePost {
  by: string
  /** Days since it was written. */
  ago: number
  /** Its category. */
  in: string
  /** One paragraph a line. */
  text: string
  topic?: string
  /** The title of an album, and which of its versions is meant. Its artists come along. */
  record?: string
  version?: number
  /** Artists without a record. */
  stars?: string
  /** Kinds of drawn photos and goods, or "sleeve" and "disc" of the record. */
  photos?: string
  /** The name of a sample video. */
  video?: string
  /** How many goods of the record or the artist it links. */
  goods?: number
  /** The options carry weights; `open` counts the days until it ends, from now. */
  poll?: { title: string; options: string; open: number }
  /** How much people like it, of a hundred; 20 where it is left out. */
  liked?: number
  /** One comment a line. "-" begins a reply to it, "--" an answer to the reply before. */
  talk?: string
  /** The number of the practice question that it is about. */
  about?: { id: number; title: string }
  /** The post for which this one stands, by its place. */
  standsFor?: number
}
