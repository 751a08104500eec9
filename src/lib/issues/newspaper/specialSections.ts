/** Sections that are papers of their own: the one that is open, and those that an issue offers. */
import { isListed } from '../../config/PaperSetupManager'
import { FolivoxAJAX } from '../../core/FolivoxAJAX'
import type { PSetup } from '../../core/Services'
import { FolivoxUtils } from '../../store/FolivoxUtils'
import type { NewspaperIssue } from '../../store/NewspaperIssue'

export function isSpecialSection({ pSetup = '', specials }: PSetup): boolean {
  const { xpSetup } = FolivoxUtils.parseXpSetup(pSetup)
  return xpSetup !== undefined && isListed(xpSetup, specials)
}

/** Where to ask which sections an issue has. Empty without an issue, as below. */
export function getSpecialSectionsQuery(newspaper: NewspaperIssue | undefined): string {
  return getUrl(newspaper, 'specialsections')
}

/** The page that shows them; empty also when the issue has none. */
export function getSpecialSectionsPage(newspaper: NewspaperIssue | undefined, showSections: boolean): string {
  return newspaper?.getEditionModel()?.hasSpecialSections
    ? getUrl(newspaper, 'indexspecial', showSections)
    : ''
}

function getUrl(
  newspaper: NewspaperIssue | undefined,
  action: 'specialsections' | 'indexspecial',
  showSections?: boolean,
): string {
  const edition = newspaper?.getEditionModel()
  if (!newspaper || !edition) return ''
  const secret = newspaper.getSecret()
  return FolivoxAJAX.getSpecialSectionUrl(
    newspaper.setup,
    action,
    edition.getIssue(),
    edition.getEdition(),
    secret,
    isSpecialSection(newspaper.setup),
    showSections,
  )
}
