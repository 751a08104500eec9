/**
 * How the elements of an article's stored markup are found in its text. Each pattern finds every occurrence: use them with
 * `match`, `matchAll`, `replace`, `search` and `split`, which keep no place between calls.
 */

const element = (name: string, more = '') => new RegExp(`<p\\s+class=["']${name}["']${more}>.*?</p>`, 'gs')
const startTag = (name: string) => new RegExp(`<p\\s+class=["']${name}["']\\s*>`, 'g')
const adSlot = (id: string) => new RegExp(`<p\\s+id="${id}".*?(?:/>|></p>)`, 'gs')

export const REGEX_TAGS = {
  /** Up to the last ">" before the next "<". */
  GENERIC_TAG: /<[^<]*>/g,
  /** From one paragraph to the next; the last one is not among them. */
  P: /<p.*?(?=<p[\s>])/gs,
  P_CLOSE: /<\/p>/g,
  P_NOT_CLOSED: /\/>|<\/p>/,
  /** Its content is the first group. */
  P_CONTENT: /\s*<p(?=[\s>])(?![^>]*articleAds)[^>]*>(.*?)<\/p>\s*/dgs,
  P_MAINTITLE: startTag('maintitle'),
  P_SUBTITLE: startTag('subtitle'),
  P_ABODY: startTag('abody'),
  CLASS_ABODY: /class="abody"/,
  ID_ADS_MID: /id="articleAds_mid"/,
  MAINTITLE: element('maintitle', '\\s*'),
  BYLINE: element('byline', '\\s*'),
  PARAGRAPH: element('paragraph', '\\s*'),
  QUOTE: element('quote', '[^>]*'),
  /** Pictures that stay where they are in the text are not among them. */
  IMAGE: /<img\s(?:(?!imgInline|\/>)[^<])*\/>/g,
  /** A picture of an issue on a paper's server. Groups: its address, the host, the paper, the issue, the page's file, the picture's. */
  IMAGE_FOLIVOX:
    /<img\s(?:[^<]*?\s)?src="(https?:\/\/([a-z\d.:-]+)\/\/?folivoxvol\d?\/[^/"]+\/([^/"]+)\/([^/"]+)\/([^/"]+\.pdf\.0)\/img\/([^/"]+))"(?:(?!\/>)[^<]){2,}\/>/gi,
  IMAGE_CONTAINER: /<p\s+class="imgContainer"[^>]*>.*?<\/p>/gs,
  CHILD_ART: /<div\s+class="dontsplit"[^>]*>/g,
  /** Reaches through the last line break of the text. */
  CONTINUE: /<br[\s/]*>\s*<a\s+class=["']firstindexarticle["'].*<br[\s/]*>/gs,
  BR_HR: /<br[\s/]*><hr[\s/]*>/g,
  /** Separates the articles of a chain; lines with attributes are ornaments. */
  HR: /<hr[\s/]*>/g,
  PAGEJUMP: /<pagejump[^<>]*(?:\/>|><\/pagejump>)/g,
  PAGEJUMP_SELF_CLOSE: /<pagejump([^<>]*)\/>/g,
  ADS_TOP: adSlot('articleAds_top'),
  ADS_MIDDLE: adSlot('articleAds_mid'),
  ADS_BOTTOM: adSlot('articleAds_bot'),
  NEW_LINE: /[\n\t]/g,
  ONLY_TEXT: /[\n\t]|<[^>]*>/g,
  HTML_ENTITY_GREATER: /&#62;/g,
  HTML_ENTITY_LOWER: /&#60;/g,
  MYONCLICK: /myonclick=/g,
  SCRIPT: /<script.*?<\/script>/gs,
} as const
