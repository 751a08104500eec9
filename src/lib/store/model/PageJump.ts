/** A link between two parts of a story that goes on over other pages: where it continues, or where it comes from. */

/** An article's `xmlId` as stored texts have it, or -1 for none. */
export type ArticleId = string | number

export const PageJumpType = {
  /** The keyword is not shown. */
  HIDDEN_SLUG: 'hiddenSlug',
  PARENT: 'parent',
  SLUG: 'slug',
} as const

export class PageJump {
  constructor(
    /** The keyword that tells the jumps of an article apart. */
    private slug = '',
    /** Labels of pages; empty when the jump doesn't lead that way. */
    private from = '',
    private to = '',
    /** A `PageJumpType`, or empty. */
    private type = '',
    private articleId: ArticleId = -1,
    private articleFrom: ArticleId = -1,
  ) {}

  getSlug(): string {
    return this.slug
  }
  getFrom(): string {
    return this.from
  }
  getTo(): string {
    return this.to
  }
  hasTo(): boolean {
    return this.to !== ''
  }
  hasFrom(): boolean {
    return this.from !== ''
  }
  getArticleId(): ArticleId {
    return this.articleId
  }
  /** A jump that only looks back may name its article as if it led there. */
  getArticleFrom(): ArticleId {
    return this.articleFrom === -1 && !this.hasTo() ? this.articleId : this.articleFrom
  }

  isHiddenSlug(): boolean {
    return this.type === PageJumpType.HIDDEN_SLUG
  }
  isParent(): boolean {
    return this.type === PageJumpType.PARENT
  }
  isSlug(): boolean {
    return this.type === PageJumpType.SLUG
  }

  /** One member of the JSON object in which an article's jumps are stored. */
  toString(): string {
    const members = {
      from: this.from || undefined,
      to: this.to || undefined,
      type: this.type || undefined,
      artid: fileOf(this.articleId),
      articlefrom: fileOf(this.articleFrom),
    }
    return `${JSON.stringify(this.slug)}:${JSON.stringify(members)}`
  }
}

function fileOf(articleId: ArticleId): string | undefined {
  return Number(articleId) > -1 ? `art_${articleId}.xml` : undefined
}
