/*
 * Presses one issue for each case and watches both ways out at once: the callback that opens it
 * and the event that carries a link. A case expects one of the two and silence from the other,
 * with undefined standing for the silent one.
 */
import { expect, test, vi } from 'vitest'
import { EventRegister } from '../../lib/core/EventRegister'
import { Issue } from '../editions/Issue'
import { configure } from '../testNewsstand'
import { pressIssue } from './pressIssue'

// `$&` has a special meaning in a replacement text, so this name arrives whole only if functions
// supply the replacements. The date stands twice in the link to show that every occurrence is
// filled in.
test.each([
  ['opens by the name that the app knows', 'daily', 'Ellory', 'Main', undefined],
  ['of another name opens as it is', 'daily', 'North', 'North', undefined],
  [
    'of a paper elsewhere is a link',
    'far',
    'A $& B',
    undefined,
    'https://far.example/A $& B/20240305-20240305/far',
  ],
  ['of a paper with an empty link opens as it is', 'near', 'Ellory', 'Ellory', undefined],
])('an issue %s', (_case, pSetup, edition, opened, link) => {
  // The app's name is the key and the listed one the value, so "Ellory" opens as "Main".
  configure({
    remapEdition: { Main: 'Ellory' },
    xpaperUniversalLinks: {
      far: 'https://far.example/##edition##/##issue##-##issue##/##pSetup##',
      near: '',
    },
  })
  const issue = new Issue()
  issue.setIssue('20240305')
  issue.setPSetup(pSetup)
  issue.setEdition(edition)

  const openLink = vi.fn()
  const listener = EventRegister.on('on_external_link_click', openLink)
  const onIssuePress = vi.fn()
  pressIssue(issue, { onIssuePress })
  // Removed before the checks, so that a failed one leaves no listener behind for the next case.
  EventRegister.rm(listener)
  expect(onIssuePress.mock.calls).toEqual(opened === undefined ? [] : [[issue]])
  // The recorded call holds the very same object, so comparing it can't reveal a wrong name; the
  // edition is checked by itself.
  if (opened !== undefined) expect(issue.getEdition()).toBe(opened)
  expect(openLink.mock.calls).toEqual(link === undefined ? [] : [[{ url: link }]])
})
