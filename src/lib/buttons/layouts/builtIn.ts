/**
 * The buttons that the app has as long as the paper's server tells of none: what both kinds of device share. The sample paper
 * has its own: under `npm run dev`, `?pSetup=sample.buttons=unknown` shows these.
 */

/** A button by what it does and the label that it falls back to. */
export const button = (action: string, text: string) => ({ function: action, text })

/** The entries of a more menu, numbered from 1. */
export const menu = (...entries: [action: string, text: string][]) =>
  entries.map(([action, text], place) => ({ ...button(action, text), id: String(place + 1) }))

export const barColors = { backgroundColor: '#000000', textColor: '#FFFFFF' }

export const hr = { top: { color: '#000000', height: '1' }, bottom: {} }

export const logo = { function: 'openIndex', alignment: 'left' }

export const navigation = {
  back: { buttons: [button('backPage', 'BackPage'), button('backSection', 'BackSection')] },
  forward: { buttons: [button('forwardPage', 'ForwardPage'), button('forwardSection', 'ForwardSection')] },
}

/** The header of an article, with its button for the full screen where there is one. */
export const articleHeader = (...fullScreen: object[]) => ({
  header: logo,
  hr,
  left: { size: '20', buttons: [button('print', 'Print'), button('share', 'Share')] },
  right: {
    buttons: [
      button('search', 'Search'),
      button('clearSearch', 'Clear search'),
      button('fontDecrease', 'FontDecrease'),
      button('fontIncrease', 'FontIncrease'),
      button('toggleArticleExtra', 'ToggleArticleExtra'),
      button('graphDecrease', 'GraphDecrease'),
      button('graphIncrease', 'GraphIncrease'),
      button('graphZoomUnfit', 'GraphZoomUnfit'),
      button('toggleTextToSpeech', 'TextToSpeech'),
      ...fullScreen,
      button('toggleGraphic', 'Graphic'),
      button('closeArticle', 'Close'),
    ],
  },
})
