/** Keeps the language packs on the device: each paper has a namespace of its own. */
import { paperCopies } from '../lib/config/paperCopies'
import { NO_TIME } from '../lib/config/settings/startUp'
import { givenRecord, parseJson } from '../lib/utils/json'
import type { Texts } from './translations'

export const LANGUAGE_PACK_BASE_STORAGE_NAME = 'languagePack'

const SP = {
  /** The namespace that the operations act on unless they are given another. */
  name: LANGUAGE_PACK_BASE_STORAGE_NAME,
  keys: { strings: 'strings', filetime: 'filetime' },
}

export class LocaleHelper {
  static readonly SP = SP

  static setStorageName(prefix?: string): void {
    SP.name = [prefix, LANGUAGE_PACK_BASE_STORAGE_NAME].filter(Boolean).join('_')
  }

  static async getItem(key: string, namespace = SP.name): Promise<string | undefined> {
    return (await paperCopies.texts.get<string>(namespace))[key]
  }

  static setItem(key: string, value: string, namespace = SP.name): Promise<void> {
    return paperCopies.texts.change(namespace, { [key]: value })
  }

  /** -1 when there is none. */
  static async getFiletime(namespace = SP.name): Promise<number> {
    const time = Number.parseInt((await LocaleHelper.getItem(SP.keys.filetime, namespace)) ?? '', 10)
    return Number.isNaN(time) ? NO_TIME : time
  }

  static setFiletime(filetime: number, namespace = SP.name): Promise<void> {
    return LocaleHelper.setItem(SP.keys.filetime, String(filetime), namespace)
  }

  static async getLanguagePack(namespace = SP.name): Promise<Texts> {
    const text = await LocaleHelper.getItem(SP.keys.strings, namespace)
    return parseTexts(parseJson(text)) ?? {}
  }

  static setLanguagePack(strings: Texts, namespace = SP.name): Promise<void> {
    return LocaleHelper.setItem(SP.keys.strings, JSON.stringify(strings), namespace)
  }
}

/** Nothing for what is no record; entries that are no texts are left out. */
export function parseTexts(value: unknown): Texts | undefined {
  const texts = givenRecord(value)
  if (!texts) return undefined
  const isText = (entry: [string, unknown]): entry is [string, string] => typeof entry[1] === 'string'
  return Object.fromEntries(Object.entries(texts).filter(isText))
}
