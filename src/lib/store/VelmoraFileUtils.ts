/** Where the app keeps its files. Paths of folders end with "/" unless their operation says otherwise. */
import { links } from '../../host/links/Links'
import { share } from '../../host/share/Share'
import { DeviceUtils } from '../utils/DeviceUtils'
import { FileUtils } from '../utils/FileUtils'
import { OurBridge } from '../utils/OurBridge'
import { PlatformUtils } from '../utils/PlatformUtils'

export const DOWNLOADED_PDF_DIRECTORY = 'downloaded_pdf'
export const DEBUG_DIRECTORY = 'debug_files'

const MAIN_DIRECTORY = 'folivoxvol'
const APPLICATION_DIRECTORY = 'application'
const FONTS_DIRECTORY = 'fonts'
const BUNDLE_DIRECTORY = 'bundles'
const IOS_XCODE_VERSION_FILENAME = 'xcodeversion.txt'

/** The folder in which iOS shows the app's documents to people. */
const SHARED_DOCUMENTS = 'shareddocuments://'

/** Milliseconds. */
const SAVING_TIME = 60_000

export class VelmoraFileUtils extends FileUtils {
  /** Without the final "/". */
  static getDownloadedPdfDirectory(): string {
    return `${FileUtils.getCacheDirectory()}/${DOWNLOADED_PDF_DIRECTORY}`
  }

  static getDebugDirectory(): string {
    return `${FileUtils.getCacheDirectory()}/${DEBUG_DIRECTORY}/`
  }

  /** Holds all the rest. */
  static getFolivoxBaseDirectory(): string {
    return `${PlatformUtils.isIOS() ? FileUtils.cacheDirectory : FileUtils.documentDirectory}/`
  }

  /** The stored papers: a folder for each, in it one for each issue, in that one for each page. */
  static getNewspaperBaseDirectory(): string {
    return below(MAIN_DIRECTORY)
  }

  static getApplicationBaseDirectory(): string {
    return below(APPLICATION_DIRECTORY)
  }

  static getFontsDirectory(): string {
    return below(FONTS_DIRECTORY)
  }

  /** Newer versions of the app's own logic. */
  static getBundlesDirectory(): string {
    return below(BUNDLE_DIRECTORY)
  }

  static getBundleAppVersionName(): string {
    return (DeviceUtils.getAppVersion() ?? '').replaceAll('.', '_')
  }

  static getBundleDirectory(): string {
    return `${VelmoraFileUtils.getBundlesDirectory()}${VelmoraFileUtils.getBundleAppVersionName()}/`
  }

  /** Copies a packaged folder, under its own name, into another one. Only on Android. */
  static assetsCopy(assetsFolderName: string, destination: string): Promise<void> {
    return OurBridge.assetsCopy(assetsFolderName, destination)
  }

  /** Earlier versions of the app for iOS left this file. Empty elsewhere. */
  static getXCodeVersionFilename(): string {
    return PlatformUtils.isIOS()
      ? VelmoraFileUtils.getFolivoxBaseDirectory() + IOS_XCODE_VERSION_FILENAME
      : ''
  }

  static async clearOldVersionFiles(): Promise<void> {
    const path = VelmoraFileUtils.getXCodeVersionFilename()
    if (path) await FileUtils.unlink(path).catch(() => {})
  }

  /** Hands all stored issues to the person as one archive, to find faults in them. Never fails. */
  static async zipAndCopyNewspaperBaseDirectory(): Promise<void> {
    const isIOS = PlatformUtils.isIOS()
    const folder = isIOS ? VelmoraFileUtils.getFolivoxBaseDirectory() : VelmoraFileUtils.getDebugDirectory()
    const path = `${folder}${MAIN_DIRECTORY}.zip`
    try {
      await FileUtils.zip(VelmoraFileUtils.getNewspaperBaseDirectory(), path)
      const outcome = await share.share({ file: { path, type: 'application/zip' } })
      if (!isIOS) return
      await links.open(SHARED_DOCUMENTS)
      // The browser reads what it saves by and by.
      if (outcome === 'saved') setTimeout(() => FileUtils.unlink(path).catch(() => {}), SAVING_TIME)
      else await FileUtils.unlink(path)
    } catch {
      // Without an archive there is nothing to hand over.
    }
  }
}

function below(folder: string): string {
  return `${VelmoraFileUtils.getFolivoxBaseDirectory()}${folder}/`
}
