/*
 * Renders `IssueImage` in a browser and compares the `img` nodes themselves: the same node means
 * that the old picture stays, another one that it was dropped.
 */
import { expect, inject, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { Issue } from '../../editions/Issue'
import { configure } from '../../testNewsstand'
import { IssueImage } from './IssueImage'

function issueOf(date: string): Issue {
  const issue = new Issue()
  issue.setIssue(date)
  issue.setEdition('Main')
  issue.setSiteDomain(inject('paper'))
  return issue
}

test('a day has no front page until its own one comes, and keeps that while a corrected one is on its way', async () => {
  configure()
  const { container, rerender } = await render(<IssueImage item={issueOf('20240304')} />)
  const pictureOf = () => container.querySelector('img')
  const monday = pictureOf()
  expect(monday).not.toBeNull()
  const corrected = issueOf('20240304')
  // The closing time isn't part of the key that `IssueImage` builds from day and edition, so React
  // keeps the node. Another day changes the key.
  corrected.setLastClosed('1709600400')
  await rerender(<IssueImage item={corrected} />)
  expect(pictureOf()).toBe(monday)
  await rerender(<IssueImage item={issueOf('20240305')} />)
  expect(pictureOf()).not.toBe(monday)
})
