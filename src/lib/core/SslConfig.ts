/**
 * The bundle of TLS certificates that the paper's server hands out for Android. It is kept for the device: the app itself
 * reads nothing in it but its file time.
 */
import { once } from 'es-toolkit'
import { serialQueue } from '../../host/storage/serialQueue'
import { VelmoraFileUtils } from '../store/VelmoraFileUtils'
import { PlatformUtils } from '../utils/PlatformUtils'
import { API } from './API'
import { replaceFolder } from './downloads/replaceFolder'
import type { PSetup } from './Services'

/** A first start asks for it before and after it knows the paper. */
const inOrder = serialQueue()

export class SslConfig {
  /** Also the packaged folder that the first bundle comes from. */
  static readonly MAIN_DIRECTORY = 'certs'
  static readonly FILETIME = 'filetime.txt'
  static readonly LIST = 'list.json'

  readonly enabled = PlatformUtils.isAndroid()

  /** Ends with "/". */
  static getMainDirectory(): string {
    return VelmoraFileUtils.getFolivoxBaseDirectory()
  }

  static getDirectory(): string {
    return SslConfig.getMainDirectory() + SslConfig.MAIN_DIRECTORY
  }

  /** Puts the packaged bundle in place, then the server's when the paper announces a newer one. Never fails. */
  async init(config: PSetup): Promise<void> {
    if (!this.enabled) return
    await inOrder(copyPackagedBundle).catch(() => {})

    const announced = config.sslCertificateFileTime
    if (announced < 0 || (await this.readTimestamp()) >= announced) return
    await replaceFolder(API.sslCertificatesURI(config), SslConfig.getDirectory()).catch(() => {})
  }

  /** -1 without a bundle. */
  async readTimestamp(): Promise<number> {
    if (!this.enabled) return -1
    const text = VelmoraFileUtils.readFile(`${SslConfig.getDirectory()}/${SslConfig.FILETIME}`)
    return Number.parseInt(await text.catch(() => '-1'), 10)
  }
}

export const getSslConfig = once(() => new SslConfig())

async function copyPackagedBundle(): Promise<void> {
  if (await VelmoraFileUtils.exists(SslConfig.getDirectory())) return
  await VelmoraFileUtils.assetsCopy(SslConfig.MAIN_DIRECTORY, SslConfig.getMainDirectory())
}
