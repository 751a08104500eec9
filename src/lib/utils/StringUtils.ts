/** What the app does with texts: addresses, markup, colours, sizes, digests, and the names of the papers' servers. */
import { crypto } from '../../host/crypto/Crypto'
import { textMeasure } from '../../host/text/TextMeasure'
import { app, getAppServer } from '../core/AppValues'
import { PlatformUtils } from './PlatformUtils'
import * as addresses from './strings/addresses'
import * as colorTexts from './strings/colorTexts'
import * as markup from './strings/markup'
import { readingTime } from './strings/readingTime'
import {
  convertFolivoxDomainToHTTPS,
  type DomainParts,
  getVelmoraDomainSeparator,
  isKnownHost,
  isVelmoraHTTPDomain,
  type NotificationEmail,
  parseNotificationEmail,
  splitPaperHost,
} from './strings/serverDomains'

export type FooterLink = {
  /** The whole link element. */
  matched: string
  url: string
  text: string
}

/** Style and scaling as the component library's texts have them. */
export type TextSizeOptions = {
  text?: string
  width?: number
  fontFamily?: string
  fontSize?: number
  fontWeight?: string
  fontStyle?: string
  lineHeight?: number
  letterSpacing?: number
  allowFontScaling?: boolean
}

export type MeasuredText = { width: number; height: number; lineCount: number }

const KILO = 1000
const MEGA = KILO * 1000
const GIGA = MEGA * 1000
const SIZE_UNITS = [
  [GIGA, 'GB'],
  [MEGA, 'MB'],
  [KILO, 'kB'],
] as const

const STANDARD_FONT_SIZE = 14

const REGEX_MD5 = /[\da-f]{32}/i
const REGEX_FEED_ID = /^(?:\d+_)?[\da-f]{32}$/i
/** Some papers write the quotes around the address as character references. */
const REGEX_ARTICLE_FOOTER_TAG =
  /<a href=(?:&#039;|")((?:https?:\/\/|www\.)?[a-z\d-]+(?:\.[a-z\d-]+)+[/?\\].*?)(?:&#039;|")>(.*)<\/a>/

export const StringUtils = {
  ...addresses,
  ...colorTexts,
  ...markup,
  getReadingTime: readingTime,

  BULLET: '•',
  /** Begins the keys of news-feed categories. */
  TILDE: '~',
  KILO,
  MEGA,
  GIGA,
  REGEX_MD5,
  REGEX_FEED_ID,
  REGEX_ARTICLE_FOOTER_TAG,

  sizeToString(bytes?: number): string {
    if (!bytes) return '0 Kb'
    const [unit, name] = SIZE_UNITS.find(([size]) => bytes > size) ?? []
    return unit ? `${(Math.round((bytes * 10) / unit) / 10).toFixed(1)} ${name}` : `${bytes} B`
  },

  /** From 0 to 2^32 − 1. */
  getRandomIdentifier: (): string => String(Math.floor(Math.random() * 2 ** 32)),
  getRandomHash: (): string => randomDigits() + randomDigits(),
  getMd5: (text: string): string => crypto.md5(text),
  /** The codes of the characters, in hexadecimal. */
  getHexOfAsciiOfLong: (value?: number | string): string =>
    Array.from(String(value ?? ''), character => character.charCodeAt(0).toString(16)).join(''),
  isMD5: (text: string): boolean => REGEX_MD5.test(text),
  isFeedId: (text: string): boolean => REGEX_FEED_ID.test(text),
  isBase64(text: string): boolean {
    try {
      crypto.fromBase64(text)
      return true
    } catch {
      return false
    }
  },
  isImageBase64: (text: string): boolean =>
    StringUtils.isBase64(text.replace(/data:image\/(?:jpeg|png);base64,/, '')),

  convertFolivoxDomainToHTTPS,
  getVelmoraDomainSeparator,
  isVelmoraHTTPDomain,
  isVelmoraDomain: (host: string): boolean => isKnownHost(host, app.server),
  getVelmoraDomainParts: (url: string): DomainParts =>
    splitPaperHost(StringUtils.isVelmoraDomain(url) ? url : ''),
  getVelmoraDomainState: (url = getAppServer()): string => StringUtils.getVelmoraDomainParts(url).state,
  isUSVelmoraDomain: (url = getAppServer()): boolean => StringUtils.getVelmoraDomainState(url).length === 2,

  parseNotificationEmail: (text: string): NotificationEmail => parseNotificationEmail(text, app.server),
  validateNotificationEmail: (text: string): boolean =>
    StringUtils.parseNotificationEmail(text).pSetup !== undefined,

  /** The first link in an article's footer; an empty record when there is none. */
  extractLinkAndTextFromFooterTag(footer?: string): Partial<FooterLink> | undefined {
    if (!footer) return undefined
    const [matched, url, text] = footer.match(REGEX_ARTICLE_FOOTER_TAG) ?? []
    return matched === undefined ? {} : { matched, url, text }
  },
  /** Letters and digits only, in small letters; what is no text comes back as it is. */
  getKeyFromText: <Value>(value: Value): Value | string =>
    typeof value === 'string' ? value.replace(/[^a-z\d]/gi, '').toLowerCase() : value,
  removeTilde: (text = ''): string => text.replace('~', ''),
  getGroupFromStrByRegex: (
    text: string | undefined,
    pattern: RegExp | undefined,
    index: number,
  ): string | undefined => (text && pattern && text.match(pattern)?.[index]) || undefined,

  /** How the text will be laid out in a width; nothing when it can't be measured. */
  textSize: async (
    text: string,
    width: number,
    options?: TextSizeOptions,
  ): Promise<MeasuredText | undefined> => StringUtils.textSizeNow(text, width, options),
  /** For what must be settled before it is seen. */
  textSizeNow(text: string, width: number, options: TextSizeOptions = {}): MeasuredText | undefined {
    const { fontSize = STANDARD_FONT_SIZE, allowFontScaling = true, lineHeight } = options
    const scale = allowFontScaling ? PlatformUtils.info.fontScale : 1
    try {
      const { lines, ...size } = textMeasure.measure(options.text ?? text, options.width ?? width, {
        family: options.fontFamily,
        size: fontSize * scale,
        weight: options.fontWeight,
        style: options.fontStyle,
        lineHeight: lineHeight && lineHeight * scale,
        letterSpacing: options.letterSpacing,
      })
      return { ...size, lineCount: lines }
    } catch {
      return undefined
    }
  },
}

function randomDigits(): string {
  return Math.random().toString(36).slice(2, 15)
}
