/*
 * Holds the layout that apply falls back to on tablets, as a whole or part by part. Phones depend
 * on it too: _addPublicationsButton takes openMore and openOptionPagePublications from this main
 * bar on either device. Without them here it would add buttons with an empty action.
 */
import { articleHeader, barColors, button, hr, logo, menu, navigation } from './builtIn'

const goUp = button('goUp', 'GoUp')
const fullScreen = button('toggleFullScreen', 'FullScreenToggle')
const close = button('closeArticle', 'Close')

/**
 * The index levels have no footer, so apply gives them the article's. The built-in one has a menu
 * but no buttons, which leaves `buttons` empty in all three footers.
 */
export const tabletLayout = {
  main: {
    ...barColors,
    buttons: [
      button('openRead', 'Read'),
      button('openSwipe', 'Swipe'),
      button('openBrowse', 'Browse'),
      button('openThumbnail', 'Thumbs'),
      button('openIndex', 'Index'),
      button('openOptionPageEditions', 'Editions'),
      button('openFeedora', 'News'),
      button('downloadEdition', ''),
      button('openSpecialSections', 'Specials'),
      button('openMore', 'More'),
      button('fitPageToggle', 'Fit'),
    ],
    more: menu(
      ['openSearch', 'Search'],
      ['openOptionPagePublications', 'Publications'],
      ['openOptionPageLogin', 'Login'],
      ['openOptionPageHelp', 'Help'],
      ['openOptionPageContact', 'Contact'],
      ['openOptionPageSettings', 'Settings'],
    ),
  },
  navigation,
  index: {
    firstLevel: { header: logo, hr, right: { buttons: [goUp, fullScreen, close] } },
    secondLevel: {
      header: logo,
      hr,
      right: { buttons: [button('goBack', 'GoBack'), goUp, button('goNext', 'GoNext'), fullScreen, close] },
    },
  },
  article: {
    ...articleHeader(fullScreen),
    // The main bar stays where it is; this only tells which buttons there are.
    footer: {
      more: menu(
        ['openSearch', 'Search'],
        ['openOptionPageLogin', 'Login'],
        ['openOptionPageHelp', 'Help'],
        ['openOptionPageContact', 'Contact'],
        ['openOptionPageSettings', 'Settings'],
      ),
    },
  },
}
