/**
 * The paper's icons, logos, style sheets and fonts. They come with the app and are copied onto the device, where the
 * paper's server can replace them. Paths here have no final "/".
 */
import { foldersInOrder } from '../core/downloads/replaceFolder'
import { EventRegister } from '../core/EventRegister'
import { FileUtils } from '../utils/FileUtils'
import { PlatformUtils } from '../utils/PlatformUtils'
import { succeeds } from './Database'
import { VelmoraFileUtils } from './VelmoraFileUtils'

const MAIN_DIRECTORY = 'application'
const HYBRID = 'hybrid'
const VERSION = 'version.txt'
const OWNER = 'owner.txt'

/** For views that show pictures. */
const FILE = 'file://'

const NO_VERSION = '-1'

export class ApplicationManager {
  /** Where iOS has the packaged files. */
  static getMainBundleLocation(): string {
    return `${FileUtils.getMainBundleDirectory()}/${MAIN_DIRECTORY}`
  }

  static getDirectory(): string {
    return VelmoraFileUtils.getFolivoxBaseDirectory() + MAIN_DIRECTORY
  }

  /** This one ends with "/". */
  static getDefaultIconsDirectory(): string {
    return `${FILE}${ApplicationManager.getDirectory()}/code/icons/`
  }

  static getDefaultArticleTextBanner(): string {
    return `${FILE}${ApplicationManager.getDirectory()}/code/images/article-banner.png`
  }

  /** What the server replaces when the paper's setup announces another version. */
  static getHybridDirectory(): string {
    return `${ApplicationManager.getDirectory()}/${HYBRID}`
  }

  static getEditionArticleTextBanner(edition: string): string {
    if (!edition) throw new Error('missing edition')
    return `${FILE}${ApplicationManager.getHybridDirectory()}/header/logo_${edition}.gif`
  }

  /** The edition's own logo, or the paper's when there is none. */
  static async getLogoPath(edition: string): Promise<string> {
    const name = edition.replaceAll(' ', '').replaceAll('ü', 'u').replace('\\-', '').toLowerCase()
    try {
      const logo = ApplicationManager.getEditionArticleTextBanner(name)
      if (await FileUtils.exists(logo.slice(FILE.length))) return logo
    } catch {
      // Some names of editions are no names for files.
    }
    return ApplicationManager.getDefaultArticleTextBanner()
  }

  static getHybridVersionFilePath(): string {
    return `${ApplicationManager.getHybridDirectory()}/${VERSION}`
  }

  static async getHybridVersion(): Promise<string> {
    const path = ApplicationManager.getHybridVersionFilePath()
    return (await FileUtils.exists(path)) ? FileUtils.readFile(path) : NO_VERSION
  }

  /** The layout's key with which the files have come, empty for those of the app itself. */
  static async getHybridOwner(): Promise<string> {
    const path = ownerPath()
    return (await FileUtils.exists(path)) ? FileUtils.readFile(path) : ''
  }

  /** In a folder that is to take the place of the one in use. */
  static async sign(folder: string, owner: string, version: string): Promise<void> {
    await FileUtils.write(`${folder}/${HYBRID}/${OWNER}`, owner)
    await FileUtils.write(`${folder}/${HYBRID}/${VERSION}`, version)
  }

  static makeFontsDirectory(): Promise<void> {
    return FileUtils.mkdir(VelmoraFileUtils.getFontsDirectory())
  }

  /** Puts the packaged folder in place unless there is one. Tells whether it is there. */
  static async copyApplicationFolder(): Promise<boolean> {
    try {
      if (await isThere()) return true
      copying ??= copyPackagedFolder().finally(() => (copying = undefined))
      await copying
      return true
    } catch {
      return false
    }
  }

  /** In place of what a paper's server has sent. */
  static async restorePackagedFolder(): Promise<void> {
    await placeFolder(await bringPackagedFolder(), { withFonts: false })
  }

  /** False also when there is none. */
  static async deleteApplicationFolder(): Promise<boolean> {
    return succeeds(FileUtils.unlink(ApplicationManager.getDirectory()))
  }
}

const isThere = () => FileUtils.exists(ApplicationManager.getDirectory())

/** A start doesn't wait for it, but whoever reads the styles in it does. */
let copying: Promise<void> | undefined

async function copyPackagedFolder(): Promise<void> {
  const copy = await bringPackagedFolder()
  // The paper's own may have come meanwhile.
  await foldersInOrder(async () => {
    if (!(await isThere())) await placeFolder(copy)
  })
}

const ownerPath = () => `${ApplicationManager.getHybridDirectory()}/${OWNER}`

/** A copy that breaks off must not pass for the whole folder: it takes its place when it is complete. */
async function bringPackagedFolder(): Promise<string> {
  const copy = `${FileUtils.temporaryDirectory}/${MAIN_DIRECTORY}`
  await FileUtils.clearUnusedDownloadedFiles(copy)
  if (PlatformUtils.isIOS()) await FileUtils.copyFile(ApplicationManager.getMainBundleLocation(), copy)
  else await VelmoraFileUtils.assetsCopy(MAIN_DIRECTORY, FileUtils.temporaryDirectory)
  return copy
}

async function placeFolder(copy: string, { withFonts = true } = {}): Promise<void> {
  const fonts = `${copy}/fonts`
  if (!withFonts) {
    await FileUtils.clearUnusedDownloadedFiles(fonts, ApplicationManager.getDirectory())
  } else if (await FileUtils.exists(fonts)) {
    await FileUtils.clearUnusedDownloadedFiles(VelmoraFileUtils.getFontsDirectory())
    await FileUtils.moveFile(fonts, VelmoraFileUtils.getFontsDirectory()).catch(() => {})
    // The paper may have put its own there already.
    EventRegister.emit('PAPER_PART_HAS_COME', 'fonts')
  }
  await FileUtils.moveFile(copy, ApplicationManager.getDirectory())
}
