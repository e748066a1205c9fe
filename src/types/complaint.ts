/** A question that many have, with its answer as HTML. */
export interface CommonProblem {
  common_problem?: string
  value?: string
}

/** What a member has told the service, and its reply. */
export interface ComplaintRecord {
  type?: string
  createTime?: string
  /** Joined by ",". */
  tagName?: string
  issue?: string
  /** JSON text of a list of addresses. */
  imageJson?: string
  reply?: string
}
