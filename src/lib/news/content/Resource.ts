/** What belongs to an item of the news besides its text. */

/** Those that are shown under an article. */
export const ResourceType = {
  /** The address of its comments. */
  VIAFOURA: 'viafoura',
  /** The address of a page of top stories. */
  TOP_STORY: 'url_top_story',
  /** The markup of an advertisement. */
  NATIVO_MOAP_AD: 'nativo_moap_ad',
} as const

export class Resource {
  value?: string
  feedId?: number
  /** One of `ResourceType`, or a name that this version doesn't know. */
  type?: string

  getValue(): string | undefined {
    return this.value
  }
  setValue(value?: string): void {
    this.value = value
  }
  getFeedId(): number | undefined {
    return this.feedId
  }
  setFeedId(feedId?: number): void {
    this.feedId = feedId
  }
  getType(): string | undefined {
    return this.type
  }
  setType(type?: string): void {
    this.type = type
  }
}
