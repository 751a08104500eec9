/** How much room the downloaded papers take on the device, as of the last look. */
import { once } from 'es-toolkit'
import { VelmoraFileUtils } from '../store/VelmoraFileUtils'

export type UsedSpace = {
  /** Bytes. */
  usedSpace: number
  numberOfPapersDirs: number
  numberOfIssuesDirs: number
  numberOfPagesDirs: number
}

/** `directories` counts them by their depth: papers, issues, pages. */
type Walk = { size: number; directories: number[] }

export class ContentManager implements UsedSpace {
  usedSpace = 0
  numberOfPapersDirs = 0
  numberOfIssuesDirs = 0
  numberOfPagesDirs = 0

  /** Walks through all that is stored. Where that fails, as before the first download, the last figures stay. */
  async analyze(): Promise<UsedSpace> {
    const walk: Walk = { size: 0, directories: [] }
    try {
      await this.recursiveCheck(VelmoraFileUtils.getNewspaperBaseDirectory(), 0, walk)
      const [papers = 0, issues = 0, pages = 0] = walk.directories
      this.usedSpace = walk.size
      this.numberOfPapersDirs = papers
      this.numberOfIssuesDirs = issues
      this.numberOfPagesDirs = pages
    } catch {
      // The figures are for information only.
    }
    return this.getUsedSpace()
  }

  async recursiveCheck(path: string, depth: number, walk: Walk): Promise<void> {
    const entries = await VelmoraFileUtils.readDir(path)
    const directories = entries.filter(({ isDirectory }) => isDirectory)
    for (const { size } of entries) walk.size += size
    walk.directories[depth] = (walk.directories[depth] ?? 0) + directories.length
    await Promise.all(directories.map(directory => this.recursiveCheck(directory.path, depth + 1, walk)))
  }

  getUsedSpace(): UsedSpace {
    const { usedSpace, numberOfPapersDirs, numberOfIssuesDirs, numberOfPagesDirs } = this
    return { usedSpace, numberOfPapersDirs, numberOfIssuesDirs, numberOfPagesDirs }
  }
}

export const getContentManager = once(() => new ContentManager())
