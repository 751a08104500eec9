/**
 * The shared configurations and managers: one instance each, made on first use and handed out ever after. Modules may
 * import each other freely as long as none calls a getter while it loads.
 */
import { LocaleConfig } from '../../locale/LocaleConfig'
import { AdsConfig } from '../ads/AdsConfig'
import { EpaperLayoutConfig } from '../buttons/EpaperLayoutConfig'
import { FontsManager } from '../config/FontsManager'
import type { PaperSetupConfig } from '../config/PaperSetupConfig'
import { PaperSetupManager } from '../config/PaperSetupManager'
import { PublicationsManager } from '../config/PublicationsManager'
import type { PaperSettings } from '../config/settings/paperSettings'
import { RssFavoritesConfig } from '../news/index/RssFavoritesConfig'
import { RssIndexManager } from '../news/index/RssIndexManager'
import { FolivoxConfig } from '../user/FolivoxConfig'
import { UserConfig } from '../user/UserConfig'
import { VerticalsConfig } from '../verticals/VerticalsConfig'
import { ContentManager } from './ContentManager'
import { GlobalConfig } from './GlobalConfig'
import { SslConfig } from './SslConfig'

/**
 * A paper setup as its readers get it. While it is not loaded it is an empty record: nothing is in it, but to whoever reads a
 * setting it gives the default from the settings' own table.
 */
export type PSetup = PaperSettings & Partial<Omit<PaperSetupConfig, keyof PaperSettings>>

export const getPaperSetupManager = once(() => new PaperSetupManager())
export const getPublicationsManager = once(() => new PublicationsManager())
export const getFontsManager = once(() => new FontsManager())
export const getUserSettings = once(() => new UserConfig())
export const getFolivoxConfig = once(() => new FolivoxConfig())
export const getLocaleConfig = once(() => new LocaleConfig())
export const getEpaperLayoutConfig = once(() => new EpaperLayoutConfig())
export const getRssIndexManager = once(() => new RssIndexManager())
export const getRssFavoritesConfig = once(() => new RssFavoritesConfig())
export const getAdsConfig = once(() => new AdsConfig())
export const getVerticalsConfig = once(() => new VerticalsConfig())
export const getSslConfig = once(() => new SslConfig())
export const getContentManager = once(() => new ContentManager())

/** The paper setup manager, if somebody has asked for it yet. */
export const madePaperSetupManager = (): PaperSetupManager | undefined => getPaperSetupManager.made()

export const getMainPSetup = (): PSetup => getPaperSetupManager().getMainPSetupConfig()
/** The paper setup that is being read. */
export const getActivePSetup = (): PSetup => getPaperSetupManager().getActivePSetupConfig()
/** The paper setup that drives the news-feed side. */
export const getRSSActivePSetup = (): PSetup => getPaperSetupManager().getRSSActivePSetupConfig()

export const initPSetup = forward(getPaperSetupManager, 'init')
export const initConfigOnly = forward(getPaperSetupManager, 'initConfigOnly')

/** Takes the stored copy of the setup unless `extraParams` say otherwise. */
export const loadPSetup: PaperSetupManager['load'] = (pSetup, machine, extraParams, external) =>
  getPaperSetupManager().load(pSetup, machine, { fromCache: true, ...extraParams }, external)

export const loadPublications = forward(getPublicationsManager, 'load')
export const setCurrentPublication = forward(getPublicationsManager, 'setCurrentPublication')
export const getCurrentPublication = forward(getPublicationsManager, 'getCurrentPublication')

export const getRssIndex = forward(getRssIndexManager, 'getIndex')
export const getFontsConfig = forward(getFontsManager, 'getConfig')

/** The text for a name, its placeholders filled. */
export const strings = forward(getLocaleConfig, 'strings')
export const date = forward(getLocaleConfig, 'date')
export const getAudio = () => getLocaleConfig().audioMgr

export const analyzeUsedSpace = forward(getContentManager, 'analyze')
export const getUsedSpace = forward(getContentManager, 'getUsedSpace')
export const initCustomStyles = () => GlobalConfig.initCustomStyles()

function once<T>(make: () => T): (() => T) & { made(): T | undefined } {
  let instance: T | undefined
  const get = () => {
    instance ??= make()
    return instance
  }
  return Object.assign(get, { made: () => instance })
}

type Operation = (...values: never[]) => unknown

/** An operation of a singleton as a function of its own; the singleton is made at the first call. */
function forward<T extends { [name in K]: Operation }, K extends string>(get: () => T, name: K): T[K] {
  return ((...values: never[]) => get()[name](...values)) as T[K]
}
