/** Files of article texts on the device: pictures that were seen online, and the paper's style sheets. */
import { FolivoxDatabasesManager } from '../../../../lib/store/FolivoxDatabasesManager'
import { VelmoraFileUtils } from '../../../../lib/store/VelmoraFileUtils'
import { pathBelow } from '../../../../lib/utils/safePaths'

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

/** The same as an address that shows it. A document names the picture so when it asks for it. */
export async function keptPictureAddress({
  paper = '',
  issue = '',
  filename = '',
  image = '',
}: Partial<Record<string, string>>): Promise<string | undefined> {
  const base64 = await retrieveArticleImage(paper, issue, filename, image)
  return base64 && `data:image/jpeg;base64,${base64}`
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
