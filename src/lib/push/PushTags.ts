/** The subjects on which readers get push messages. A text of them has a pair of value and label for each, as in a query. */

/** The value is for the push service, the label for people; it also tells the tags apart. */
export type PushTag = { value: string; label: string }

export class PushTags {
  /**
   * The reader's tags after the paper has changed its offer, which was `userDatasetTags` when the reader chose. Tags that
   * are new in it are chosen.
   */
  static mergeTags(userTags?: string, defaultTags = '', userDatasetTags = ''): string {
    const chosen = PushTags.parseTags(userTags)
    if (defaultTags === userDatasetTags) return PushTags.formatTags(chosen)

    const offered = PushTags.parseTags(defaultTags)
    const known = PushTags.parseTags(userDatasetTags).map(({ label }) => label)
    const kept = chosen.flatMap(tag => offered.find(({ label }) => label === tag.label) ?? [])
    return PushTags.formatTags([...kept, ...offered.filter(({ label }) => !known.includes(label))])
  }

  static formatTags(tags: readonly PushTag[] = []): string {
    return tags.map(({ value, label }) => `${value}=${label}`).join('&')
  }

  /** Drops what is no pair. */
  static parseTags(text = ''): PushTag[] {
    return text
      .split('&')
      .map(pair => pair.split('='))
      .filter(parts => parts.length === 2)
      .map(([value = '', label = '']) => ({ value, label }))
  }
}
