/*
 * Builds pages from short strings, runs groupSections on them and compares the section names group
 * by group.
 */
import { expect, test } from 'vitest'
import { newPage } from '../../pages-layout-manager/testPages'
import { groupSections } from './thumbnailGroups'

test.each([
  [
    'parts of the paper, and labels with a stop',
    ['News 1', 'A: Local 2', 'A: Sport 3', 'B: Business 4', 'B: Markets 5', 'Weekend .1'],
    [['News'], ['A: Local', 'A: Sport'], ['B: Business', 'B: Markets'], ['Weekend']],
  ],
  [
    'one part at the beginning',
    ['A: News 1', 'A: Sport 2', 'B: Shops 3'],
    [['A: News', 'A: Sport'], ['B: Shops']],
  ],
  ['a paper without parts', ['News 1', 'Sport 2'], [['News', 'Sport']]],
  ['nothing', [], []],
])('%s', (_, sections, groups) => {
  // The greedy pattern splits at the last space: 'A: Local 2' gives the section 'A: Local' and the
  // label '2'. 'Weekend .1' has no colon, so its label alone opens the new group.
  const pages = sections.map((text, index) => {
    const page = newPage(index + 1)
    const [, section = '', label = ''] = text.match(/(.*) (.*)/) ?? []
    page.setSection(section)
    page.setShownPage(label)
    return page
  })
  expect(groupSections(pages).map(group => group.map(page => page.getSection()))).toEqual(groups)
})
