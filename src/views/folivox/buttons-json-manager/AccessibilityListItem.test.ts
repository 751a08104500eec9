/*
 * Checks which rows the accessibility lists begin with, in which order and with which labels, at
 * the ends of a list and in its middle.
 */
import { afterEach, expect, test } from 'vitest'
import { setLaunchSettings } from '../../../host/launch/LaunchSettings'
import {
  type AccessibilityListItem,
  getAccessibilityItemsArticle,
  getAccessibilityItemsIndexFirstLevel,
  getAccessibilityItemsIndexSecondLevel,
} from './AccessibilityListItem'

// Launch settings outlive a test, and the last one here switches the screen reader on.
afterEach(() => setLaunchSettings())

const rows = (items: AccessibilityListItem[]) => items.map(item => `${item.getKey()}: ${item.getText()}`)

// Places count from 0 and labels from 1: at place 1 of 3 the previous article is number 1 and the
// next is 1 + 2 = 3.
test.each([
  [0, 1, ['goUp: Go to section Sports']],
  [1, 3, ['goUp: Go to section Sports', 'goBack: Previous article 1', 'goNext: Next article 3']],
  [2, 3, ['goUp: Go to section Sports', 'goBack: Previous article 2']],
])('around the article at place %i of %i', (index, length, shown) => {
  expect(rows(getAccessibilityItemsArticle(index, length, 'Sports'))).toEqual(shown)
})

// First and last of three sections: each has a neighbour on one side only.
test.each([
  [0, ['goUp: Go to General Index', 'goNext: Next section: B']],
  [2, ['goUp: Go to General Index', 'goBack: Previous section: B']],
])('around the section at place %i', (index, shown) => {
  expect(rows(getAccessibilityItemsIndexSecondLevel(index, 3, ['A', 'B', 'C']))).toEqual(shown)
})

test('a screen reader is not closed from within the app', () => {
  const keys = (addRss: boolean) => getAccessibilityItemsIndexFirstLevel(addRss).map(item => item.getKey())
  expect(keys(true)).toEqual(['closeAccessibility', 'openFeedora', 'goUp'])
  // The lists are built anew with each call, so the second one sees this setting.
  setLaunchSettings({ screenReader: true })
  expect(keys(false)).toEqual(['goUp'])
})
