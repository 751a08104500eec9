/** Addresses of the printed paper's pictures, documents and pages. Nothing is sent here. */
import { getMainPSetup, type PSetup } from '../../config/loadedSetups'
import { codeOnServer } from '../../config/paperCodes'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import { fileSourceOf } from '../../store/fileNames'
import type { Page } from '../../store/model/Page'
import type { NewspaperIssue } from '../../store/NewspaperIssue'
import { getFolivoxConfig } from '../../user/FolivoxConfig'
import { DeviceUtils } from '../../utils/DeviceUtils'
import { StringUtils } from '../../utils/StringUtils'
import type { QueryParams } from '../../utils/strings/addresses'
import { API } from '../API'
import { withQuery } from '../server/requests'
import {
  baseUrl,
  getLoginParams,
  getResourceCDNParams,
  getResourceParams,
  resourceUrl,
  serverUrl,
} from './requests'

type Id = string | number

/** One box of an article in high resolution: its picture, or else its text. */
export function getHrImageUrl(
  setup: PSetup,
  issue: string,
  graph: boolean,
  xmlId: Id,
  boxId: Id,
  filename: string,
  filetime: string,
  secret?: string,
): string {
  const type = graph ? 'jpg' : 'gif'
  return resourceUrl(
    setup,
    { action: 'hrimage', issue, xmlId, boxId, type },
    { name: 'filename', values: [filename], filetimes: [filetime], secret },
  )
}

/** An article that is a picture, cut from the page. `images` are its boxes. */
export function getChildArtImageUrl(
  setup: PSetup,
  issue: string,
  xmlId: Id,
  images: string,
  medDpi: number,
  pageW: number,
  pageH: number,
  filename: string,
  filetime: string,
  secret?: string,
): string {
  return resourceUrl(
    setup,
    { action: 'loadImage', type: 'printImage', xmlId, issue, images, medDpi, pageW, pageH },
    { name: 'filename', values: [filename], filetimes: [filetime], secret },
    { forEverybody: true },
  )
}

/** A picture in an article's text, which may come from another issue. */
export function getInArticleImageUrl(
  setup: PSetup,
  paper: string,
  issue: string,
  edition: string,
  image: string,
  imageIssue: string | undefined,
  filename: string,
  filetime: string,
  secret?: string,
): string {
  const params = {
    action: 'loadImage',
    type: 'Image',
    paper: codeOnServer(paper),
    issue,
    edition,
    val: image,
  }
  return resourceUrl(
    setup,
    { ...params, imageIssue: imageIssue === issue ? undefined : imageIssue },
    { name: 'filename', values: [filename], filetimes: [filetime], secret },
    { forEverybody: true },
  )
}

/** Asked from within a special section, the server must know the whole name of the paper's setup. */
export function getSpecialSectionUrl(
  setup: PSetup,
  action: 'specialsections' | 'indexspecial',
  issue: string,
  edition: string,
  secret?: string,
  isSpecialSection = false,
  showSections = false,
): string {
  const useCDN = FolivoxUtils.isCDNEnabled(setup)
  return StringUtils.appendParams(baseUrl(setup, useCDN), {
    ...getResourceParams(setup, useCDN),
    action,
    issue,
    ...getResourceCDNParams(setup, secret, 'edition', [edition], ['0'], useCDN && !isSpecialSection),
    ...(isSpecialSection && { editionfromcalling: getFolivoxConfig().editionfromcalling }),
    ...(action === 'indexspecial' && { showSections: showSections ? 1 : 0, remote: 1 }),
  })
}

export function getDownloadPdfUrl(newspaper: NewspaperIssue, page: Page): string {
  const { setup } = newspaper
  return serverUrl(setup, {
    action: 'page',
    issue: newspaper.getIssue(),
    edition: newspaper.getEdition(),
    page: page.getPage(),
    ...getLoginParams(setup),
    ...getResourceCDNParams(setup, newspaper.getSecret(), 'filename', [page.getFilename()]),
  })
}

/** The page that plays a video as wide as the screen allows in either orientation. */
export function getVideoURL(setup: PSetup, url: string): string {
  const { width, height } = DeviceUtils.getSafeArea()
  return serverUrl(setup, { action: 'video', videoURL: withQuery(url, `width=${Math.min(width, height)}`) })
}

/** For the app as a whole: its own paper asks, whatever paper is open. */
export function getCMPBaseURL(params: QueryParams = {}): string {
  return StringUtils.appendParams(baseUrl(getMainPSetup()), {
    ...API.getDefaultParams(),
    action: 'cmp',
    ...params,
  })
}

export function getCMPVendorListUrl(params: QueryParams = {}): string {
  const setup = getMainPSetup()
  return StringUtils.appendParams(baseUrl(setup, FolivoxUtils.isCDNEnabled(setup)), {
    version: DeviceUtils.getAppVersion(),
    action: 'cmpVendorList',
    cc: 1,
    mtime: 0,
    ...params,
    ...API.getDebugParams(),
    v: fileSourceOf(setup).cdnVersion || undefined,
  })
}
