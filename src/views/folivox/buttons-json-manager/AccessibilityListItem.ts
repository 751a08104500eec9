/** The rows with which the lists of the accessibility mode begin: what buttons do elsewhere. */
import { ACTIONS, type Action } from '../../../lib/buttons/ACTIONS'
import { strings } from '../../../lib/core/Services'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'

export class AccessibilityListItem {
  readonly key: string | undefined
  readonly text: string

  constructor({ key, defaultLabelKey }: Partial<Action> = {}, params: Record<string, string | number> = {}) {
    this.key = key
    this.text = defaultLabelKey ? strings(defaultLabelKey, params) : ''
  }

  getKey(): string | undefined {
    return this.key
  }
  getText(): string {
    return this.text
  }
}

/** A screen reader can't be closed from within the app. */
export function getAccessibilityItemsIndexFirstLevel(addRss = false): AccessibilityListItem[] {
  return [
    !PlatformUtils.isSystemAccessibilityEnabled() && ACTIONS.closeAccessibility,
    addRss && ACTIONS.openFeedora,
    ACTIONS.goUpChooseIssue,
  ]
    .filter(action => action !== false)
    .map(action => new AccessibilityListItem(action))
}

/** `index` is the place of the section that is shown. */
export function getAccessibilityItemsIndexSecondLevel(
  index: number,
  length: number,
  sectionsName: readonly string[] = [],
): AccessibilityListItem[] {
  const sectionAt = (place: number) => ({ section: sectionsName[place] ?? '' })
  return [
    new AccessibilityListItem(ACTIONS.goUpGeneralIndex),
    ...neighbours(index, length, {
      back: () => new AccessibilityListItem(ACTIONS.goBackSection, sectionAt(index - 1)),
      next: () => new AccessibilityListItem(ACTIONS.goNextSection, sectionAt(index + 1)),
    }),
  ]
}

/** `index` is the place of the article that is shown. For readers, the first one is number 1. */
export function getAccessibilityItemsArticle(
  index: number,
  length: number,
  section = '',
): AccessibilityListItem[] {
  return [
    new AccessibilityListItem(ACTIONS.goUpSection, { section }),
    ...neighbours(index, length, {
      back: () => new AccessibilityListItem(ACTIONS.goBackArticle, { index }),
      next: () => new AccessibilityListItem(ACTIONS.goNextArticle, { index: index + 2 }),
    }),
  ]
}

type Make = () => AccessibilityListItem

function neighbours(index: number, length: number, { back, next }: { back: Make; next: Make }) {
  if (length <= 1) return []
  return [...(index > 0 ? [back()] : []), ...(index < length - 1 ? [next()] : [])]
}
