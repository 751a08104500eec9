/** Leads to the newsstand's screens from anywhere. Fails while it isn't shown. */
import { NavigationConfig } from './NavigationConfig'
import { TABS } from './TABS'

/**
 * Binds a route now but asks NavigationConfig only when called, so these functions can be made
 * before the drawer exists. They ignore their arguments, so a press event handed to them does no
 * harm.
 */
const to = (route: string) => () => NavigationConfig.navigate(route)

export const Navigation = {
  TABS,
  // Params left out become an empty object in NavigationConfig. Its error passes through to the
  // caller when no drawer has been set.
  navigate: (route?: string, params?: object): void => NavigationConfig.navigate(route, params),

  navigateToAccess: to(TABS.ACCESS),
  navigateToAccessibility: to(TABS.ACCESSIBILITY),
  navigateToAccount: to(TABS.ACCOUNT),
  navigateToArchive: to(TABS.ARCHIVE),
  navigateToCarousel: to(TABS.CAROUSEL),
  navigateToConnection: to(TABS.CONNECTION),
  navigateToContact: to(TABS.CONTACT),
  navigateToCustomHTML1: to(TABS.CUSTOMHTML1),
  navigateToCustomHTML2: to(TABS.CUSTOMHTML2),
  navigateToHelp: to(TABS.HELP),
  navigateToHome: to(TABS.NEWSSTAND),
  navigateToLogin: to(TABS.LOGIN),
  navigateToRegistration: to(TABS.REGISTRATION),
  navigateToRss: to(TABS.RSS),
  navigateToSpecialSections: to(TABS.SPECIALSECTION),
  navigateToSubscribe: to(TABS.SUBSCRIBE),
  navigateToValidation: to(TABS.VALIDATION),
}
