/** The system's bars take part in the printed edition's colours, and in those of the options page over it. */
import { EventRegister } from '../../../lib/core/EventRegister'
import { getActivePSetup } from '../../../lib/core/Services'
import { StyleUtils } from '../../shared/screen/StyleUtils'

/** `tab` is the one that the open options page shows, as soon as that is known. */
export function colourBars(isOptionsPageOpen: boolean, tab?: string): void {
  const classesOf = (bar: string) => (isOptionsPageOpen ? optionsPageClasses(bar, tab) : [])
  const colours = StyleUtils.getFolivoxBarColors(classesOf('status-bar'), classesOf('navigation-bar'))
  EventRegister.emit('ON_SAFE_AREA_COLOR_CHANGE', colours)
}

function optionsPageClasses(bar: string, tab?: string): string[] {
  const ofPage = `system-folivox-optionspage-${bar}`
  const classes = [`system-optionspage-${bar}`, ofPage]
  if (tab === undefined) return classes
  const ofTab = `system-folivox-optionspage-${tab}-${bar}`
  const isLoggedIn = getActivePSetup().loginStatus?.isLoggedIn()
  return isLoggedIn ? [...classes, `${ofPage}-loggedIn`, ofTab, `${ofTab}-loggedIn`] : [...classes, ofTab]
}
