/** A common question, with its answer as HTML. */
export interface CommonProblem {
  common_problem?: string
  value?: string
}

/** What a member has written to customer service, and the reply. */
export interface ComplaintRecord {
  type?: string
  createTime?: string
  /** The names of the chosen tags, with commas between them. */
  tagName?: string
  issue?: string
  /** JSON: a list of the addresses of pictures. */
  imageJson?: string
  reply?: string
}
