/** The paper's other sections, within the panes from which they can be opened. */
import { SpecialSection } from '../../optionspage/special/SpecialSection'
import type { FolivoxLayoutManager } from './FolivoxLayoutManager'

export function specialSections(reader: FolivoxLayoutManager, showSections: boolean) {
  if (!reader.getCurrentEdition()?.hasSpecialSections) return undefined
  const { currentNewspaperManager } = reader.props
  return <SpecialSection visible newspaperManager={currentNewspaperManager} showSections={showSections} />
}
