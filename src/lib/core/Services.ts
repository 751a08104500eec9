/**
 * What all floors ask: the papers' setups, the reader's preferences, the texts and the menu of the news. One instance each,
 * made on first use. Each comes from the module that owns it. What these modules are made of asks there, and never here.
 */
export { getAudio, getLocaleConfig } from '../../locale/LocaleConfig'
export { strings } from '../../locale/strings'
export {
  getActivePSetup,
  getMainPSetup,
  getPSetupInView,
  getRSSActivePSetup,
  type PSetup,
} from '../config/loadedSetups'
export { getPaperSetupManager, initPSetup, loadPSetup } from '../config/PaperSetupManager'
export {
  getCurrentPublication,
  getPublicationsManager,
  loadPublications,
} from '../config/PublicationsManager'
export { getRssIndex, getRssIndexManager } from '../news/index/RssIndexManager'
export { getFolivoxConfig } from '../user/FolivoxConfig'
export { getUserSettings } from '../user/UserConfig'
