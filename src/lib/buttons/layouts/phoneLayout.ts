/*
 * Holds the layout that apply falls back to when the device isn't a tablet: as a whole if the
 * layout has no main bar, else for the parts that are lacking. One footer object serves the
 * article and both index levels, so a change to it shows in all three.
 */
import { articleHeader, barColors, button, hr, menu, navigation } from './builtIn'

/** Takes the place of the main bar while an article or the index is open. */
const footer = {
  ...barColors,
  buttons: [
    button('openBrowse', 'Browse'),
    button('previousArticle', 'Previous Article'),
    button('openIndexAlt', 'Index'),
    button('nextArticle', 'Next Article'),
    button('openMore', 'Option'),
  ],
  more: menu(
    ['openOptionPageEditions', 'Editions'],
    ['openSpecialSections', 'Specials'],
    ['openOptionPageLogin', 'Login'],
    ['openOptionPageHelp', 'Help'],
    ['openOptionPageContact', 'Contact'],
    ['openOptionPageSettings', 'Settings'],
    ['openSearch', 'Search'],
  ),
}

/**
 * The keys at this level are the names that apply looks up. The main bar already has openMore and
 * openOptionPagePublications, so in an app of several papers nothing is added to it.
 */
export const phoneLayout = {
  main: {
    ...barColors,
    buttons: [
      button('openIndex', 'Index'),
      button('openThumbnail', 'Thumbnail'),
      button('openBrowse', 'Browse'),
      button('openFeedora', 'News'),
      button('fitPageToggle', 'Fit'),
      button('openMore', 'Option'),
    ],
    more: menu(
      ['openSearch', 'Search'],
      ['openOptionPageEditions', 'Editions'],
      ['openSpecialSections', 'Specials'],
      ['openOptionPagePublications', 'Publications'],
      ['openOptionPageLogin', 'Login'],
      ['openOptionPageHelp', 'Help'],
      ['openOptionPageContact', 'Contact'],
      ['openOptionPageSettings', 'Settings'],
    ),
  },
  navigation,
  index: { firstLevel: { hr, footer }, secondLevel: { hr, footer } },
  article: { ...articleHeader(), footer },
}
