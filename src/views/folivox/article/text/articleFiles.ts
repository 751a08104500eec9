/** Files of article texts on the device: pictures that were seen online, and the paper's style sheets. */
import { FolivoxDatabasesManager } from '../../../../lib/store/FolivoxDatabasesManager'
import type { Edition } from '../../../../lib/store/model/Edition'
import type { NewspaperIssue } from '../../../../lib/store/NewspaperIssue'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { pathBelow } from '../../../../lib/utils/safePaths'
import { lookFolders } from '../../../shared/webview/documentParts'

const STYLES = 'hybrid/css'

/** Keeps a picture in its page's folder. Nothing is lost when that fails: it is there online. */
export async function storeArticleImage(
  base64: string,
  paper: string,
  issue: string,
  filename: string,
  imageName: string,
): Promise<void> {
  try {
    const path = picturePath(paper, issue, filename, imageName)
    // Pages that are not stored get no folder.
    const isPageStored = await VelmoraFileUtils.exists(path.slice(0, path.lastIndexOf('/')))
    if (isPageStored) await VelmoraFileUtils.write(path, base64, 'base64')
  } catch {
    // It is no picture's name, or the device has no room.
  }
}

/** As Base64. */
export async function retrieveArticleImage(
  paper: string,
  issue: string,
  filename: string,
  imageName: string,
): Promise<string | undefined> {
  try {
    return await VelmoraFileUtils.readFileBase64(picturePath(paper, issue, filename, imageName))
  } catch {
    return undefined
  }
}

/** As documents name them. What else they say is not to be trusted: any script in an article can ask. */
export type PictureName = { filename?: string; image?: string }

export function keepPicture(
  newspaper: NewspaperIssue,
  { filename = '', image = '' }: PictureName,
  base64: string,
) {
  return storeArticleImage(base64, newspaper.getPaper(), newspaper.getIssue(), filename, image)
}

/** As an address that shows it. */
export async function keptPictureAddress(
  newspaper: NewspaperIssue,
  { filename = '', image = '' }: PictureName,
): Promise<string | undefined> {
  const base64 = await retrieveArticleImage(newspaper.getPaper(), newspaper.getIssue(), filename, image)
  return base64 && `data:image/jpeg;base64,${base64}`
}

/** The source in which documents look first for a picture: its copy, if the device has one. */
export function keptPictureSource(edition: Edition, filename: string, image: string): string {
  try {
    return `file://${picturePath(edition.getPaper(), edition.getIssue(), filename, image)}`
  } catch {
    // Nothing is kept under a name that is none.
    return ''
  }
}

/** Where the files lie that a document of the issue may show: its own ones, and what all papers look like. */
export function articleFolders(newspaper: NewspaperIssue): string[] {
  return [
    FolivoxDatabasesManager.getNewspaperIssueDirectory(newspaper.getPaper(), newspaper.getIssue()),
    ...lookFolders(),
  ]
}

function picturePath(paper: string, issue: string, filename: string, imageName: string): string {
  return pathBelow(FolivoxDatabasesManager.getNewspaperIssueDirectory(paper, issue), filename, imageName)
}

/** The style sheets of these names, which commas separate. Those that aren't there are left out. */
export async function readCustomCss(filesString = ''): Promise<string> {
  const read = async (name: string) => {
    try {
      const folder = VelmoraFileUtils.getApplicationBaseDirectory() + STYLES
      return await VelmoraFileUtils.readFile(pathBelow(folder, `${name}.css`))
    } catch {
      return ''
    }
  }
  return (await Promise.all(filesString.split(',').map(read))).join('')
}
