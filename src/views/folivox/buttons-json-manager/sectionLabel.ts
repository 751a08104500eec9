import { strings } from '../../../lib/core/Services'

/** For buttons that lead to the section before or after, whichever that is. */
export function sectionLabel(way: 'back' | 'next'): string {
  const label = strings(way === 'back' ? 'btn_go_back_section' : 'btn_go_next_section', { section: '' })
  return label.replace(/[\s:]+$/, '')
}
