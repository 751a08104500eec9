/*
 * Checks which paper is open when AfterVisit first draws its children, and which one counts as the
 * reader's own after a start during a visit. Both tests begin on the paper "sample" and visit a
 * paper under another server name.
 */
import { useState } from 'react'
import { Text } from 'react-native'
import { afterEach, beforeEach, expect, inject, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { openPaper } from '../../lib/core/openPaper'
import { getActivePSetup, getPublicationsManager } from '../../lib/core/Services'
import { openPaper as startOn } from '../../lib/core/testPaper'
import { PushHelper } from '../../lib/push/PushHelper'
import { checkPublications } from '../splash/startPaper'
import { AfterVisit } from './AfterVisit'

const own = inject('paper')
/**
 * The same test server under a second host name, so its address has another origin.
 */
const stranger = own.replace('127.0.0.1', 'localhost')

/** As it was at the first drawing. */
function OpenPaper() {
  // The initialiser runs once, so the text keeps the first paper. Children drawn too early would
  // go on showing the visited one.
  const [paper] = useState(() => getActivePSetup().pSetup)
  return <Text>{`On the side of ${paper}.`}</Text>
}

beforeEach(() => startOn(own, 'sample'))
afterEach(() => vi.restoreAllMocks())

// The visit ends in the first and last rows only: there the visited paper has no news, or a notice
// is waiting.
test.each([
  ['the reader’s own news', 'visited.no-news', { isNews: true, isNotice: false }, 'sample'],
  ['the news of the paper that he visits', 'visited', { isNews: true, isNotice: false }, 'visited'],
  ['that paper’s printed edition', 'visited', { isNews: false, isNotice: false }, 'visited'],
  ['what his own notice is about', 'visited', { isNews: false, isNotice: true }, 'sample'],
])('%s: the right paper is open before anything is drawn', async (_, visited, { isNews, isNotice }, open) => {
  vi.spyOn(PushHelper, 'isTherePush').mockReturnValue(isNotice)
  await openPaper({ pSetup: visited, server: stranger })
  await render(
    <AfterVisit isNews={isNews}>
      <OpenPaper />
    </AfterVisit>,
  )
  await expect.element(page.getByText(/^On the side of/)).toHaveTextContent(`On the side of ${open}.`)
})

test('the paper to which the reader has turned himself is still his after a start in the middle of a visit', async () => {
  const publications = getPublicationsManager()
  // A paper on the own server is no visit, so "north" becomes the reader's and outlasts the next
  // line.
  await openPaper({ pSetup: 'north', server: own })
  await openPaper({ pSetup: 'visited', server: stranger })
  await checkPublications()
  await publications.load()
  expect(publications.getCurrentPublication()?.psetup).toBe('north')
})
