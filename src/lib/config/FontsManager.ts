/** The fonts that papers bring along, by paper. */
import { once } from 'es-toolkit'
import { EventRegister } from '../core/EventRegister'
import type { FontsRequest } from '../core/epaper/questions'
import { FolivoxAJAX } from '../core/FolivoxAJAX'
import { ApplicationManager } from '../store/ApplicationManager'
import { type FontsJSON, FontUtils } from '../utils/FontUtils'
import { JSUtils } from '../utils/JSUtils'
import { isList, isRecord, listOf, parseRecord } from '../utils/json'
import { NetworkUtils } from '../utils/NetworkUtils'
import { PromiseTimeout } from '../utils/PromiseTimeout'
import { StorageUtils } from '../utils/StorageUtils'
import { toFileName } from '../utils/safePaths'
import { FontsConfig, PATIENCE_WITH_FONTS } from './FontsConfig'
import { FontsHelper } from './FontsHelper'
import { getActivePSetup, getMainPSetup, type PSetup } from './loadedSetups'
import { NO_TIME } from './settings/startUp'

export class FontsManager {
  readonly configs = new Map<string, FontsConfig>()

  /** Other papers also get the main paper's fonts. */
  async init(pSetupConfig: PSetup = getActivePSetup()): Promise<true> {
    const { paper = '' } = pSetupConfig
    const config = this.configs.get(paper) ?? new FontsConfig(new FontsHelper(paper))
    this.configs.set(paper, config)

    const own = await FontsManager.update(pSetupConfig)
    await ApplicationManager.makeFontsDirectory()
    const main = this.getMainFontsJSON(pSetupConfig)
    return config.init(JSUtils.isEmpty(main) ? own : FontUtils.mergeFontsJSONs(main, own))
  }

  /** Empty when the configuration is the main paper's own. */
  getMainFontsJSON({ paper }: PSetup = getActivePSetup()): FontsJSON {
    const main = getMainPSetup().paper
    return (main !== paper && this.configs.get(main)?.getJSON()) || {}
  }

  /** One without fonts while the paper's own is not there. */
  getConfig(paper = getActivePSetup().paper): FontsConfig {
    return this.configs.get(paper ?? '') ?? new FontsConfig()
  }

  /** Fails without an answer. An answer that has no list leaves the stored one alone. */
  static async download(request: FontsRequest, stored: FontsHelper): Promise<FontsJSON> {
    const { data } = await FolivoxAJAX.customFonts(request)
    if (typeof data !== 'object' || data === null) throw new Error(`Got no fonts for ${request.pSetup}`)
    if (!('fonts' in data)) {
      await stored.setFiletime(request.mtime)
      return {}
    }
    const fonts = toTexts(data, stored.paper, request.mtime)
    await stored.replace(fonts, request.mtime)
    return fonts
  }

  /** For fonts that come inside the setup itself. What isn't JSON changes nothing. */
  static async preloadFonts(paper: string, rawJSON: string, fileTime: number): Promise<void> {
    const fonts = toTexts(parseRecord(rawJSON), paper, fileTime)
    if (!JSUtils.isEmpty(fonts)) await new FontsHelper(paper).replace(fonts, fileTime)
  }

  /**
   * The paper's newest list. Its file time is stored only when the list was fetched: after a failure, or without a
   * connection, the next start asks again.
   */
  private static async update(pSetupConfig: PSetup): Promise<FontsJSON> {
    const { pSetup = '', machine, cdnServer, paper, customFontsFileTime: mtime = NO_TIME } = pSetupConfig
    const stored = new FontsHelper(paper)
    if (mtime === NO_TIME) {
      await stored.replace({}, NO_TIME)
      return {}
    }
    // A wrong time, which may lie in the future, must not keep later fonts away.
    const isOther = !Number.isNaN(mtime) && mtime !== (await stored.getFiletime())
    if (!isOther || !NetworkUtils.isOnline()) return stored.dump()
    const fetched = FontsManager.download({ pSetup, machine, cdnServer, mtime }, stored)
    return PromiseTimeout(fetched, PATIENCE_WITH_FONTS).catch(() => {
      fetched.then(
        () => EventRegister.emit('PAPER_PART_HAS_COME', 'fonts'),
        () => {},
      )
      return stored.dump()
    })
  }
}

export const getFontsManager = once(() => new FontsManager())

/** That of the paper being read, unless another one is named. */
export const getFontsConfig = (paper?: string): FontsConfig => getFontsManager().getConfig(paper)

/** The list of fonts becomes its JSON text, in which each font has the paper's name and the list's time. */
function toTexts(answer: object, paper: string, fileTime: number): FontsJSON {
  const time = toFileName(`${paper}.${fileTime}`)
  const stamp = (value: unknown) =>
    isList(value) ? listOf(value).map(font => (isRecord(font) ? { ...font, time } : font)) : value
  const values = Object.entries(answer).filter(([, value]) => value !== null)
  return Object.fromEntries(values.map(([key, value]) => [key, StorageUtils.formatValue(stamp(value))]))
}
