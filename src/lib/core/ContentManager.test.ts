import { expect, test } from 'vitest'
import { VelmoraFileUtils } from '../store/VelmoraFileUtils'
import { getContentManager } from './ContentManager'

const EMPTY = { usedSpace: 0, numberOfPapersDirs: 0, numberOfIssuesDirs: 0, numberOfPagesDirs: 0 }

test('counts papers, issues and pages, and keeps the figures when it cannot count', async () => {
  const home = VelmoraFileUtils.getNewspaperBaseDirectory()
  expect(await getContentManager().analyze()).toEqual(EMPTY)

  for (const issue of ['20240304', '20240305']) {
    for (const page of ['A1', 'A2', 'A3']) {
      await VelmoraFileUtils.write(`${home}/demo/${issue}/${page}/low.jpg`, '12345')
    }
  }
  await VelmoraFileUtils.write(`${home}/index.db`, '12')
  expect(getContentManager().getUsedSpace()).toEqual(EMPTY)
  const figures = { usedSpace: 32, numberOfPapersDirs: 1, numberOfIssuesDirs: 2, numberOfPagesDirs: 6 }
  expect(await getContentManager().analyze()).toEqual(figures)

  await VelmoraFileUtils.unlink(home)
  expect(await getContentManager().analyze()).toEqual(figures)
})
