/** What the Adobe tracker calls the events, states and kinds of content that it reports. */
import { PlatformUtils } from '../../utils/PlatformUtils'
import { keys } from '../settings/keys'
import { flag, type SettingsTable, text } from '../settings/rules'
import { subConfig } from '../subConfig'

const group = keys.adobe_analytics
const { actions, states, media } = group

const pageContentType = text(group.content_types.page)

export class AdobeAnalyticsConfig extends subConfig(group, {
  /** Names with their values, joined as in a query; words after "$" are filled in when they are sent. */
  propsList: text(group.props_list),
  /** Of all states only the first page after an edition has loaded. */
  sendOnlyEditionLoad: flag(group.send_only_edition_load),
  userTypeUnknown: text(group.user_types.unknown),
  userTypeSubscriber: text(group.user_types.subscriber),

  editionLoadActionName: text(actions.edition_load),
  scrollZoomActionName: text(actions.scroll_zoom),
  doubleTapActionName: text(actions.double_tap_to_zoom),
  pinchOutActionName: text(actions.pinch_to_zoom),
  textToSpeechActionName: text(actions.tts),
  skipToEndActionName: text(actions.skip_to_end),
  toggleToPrintActionName: text(actions.toggle_to_print),
  toggleToDigitalActionName: text(actions.toggle_to_digital),
  shareActionName: text(actions.share),
  linkClickActionName: text(actions.link_click),

  scrolledStateName: text(states.scrolled),
  readStateName: text(states.read),
  zoomedStateName: text(states.zoomed),
  indexStateName: text(states.index),
  optionspageStateName: text(states.optionspage),

  printMedium: text(media.print, 'print'),
  digitalMedium: text(media.digital, 'digital'),
  zoomedMediumSuffix: text(media.zoomed_suffix, ' zoom'),
  firstPageSectionPrefix: text(group.first_page_section_prefix),
  pageContentType,
  firstPageContentType: texts => texts(group.content_types.first_page) || pageContentType(texts),
  indexContentType: text(group.content_types.index),
  articleContentType: text(group.content_types.article),
  optionspageContentType: text(group.content_types.optionspage),
  editionType: text(group.edition_type, 'Newspaper'),
  deviceType: texts => texts(group.device_type) || (PlatformUtils.isTablet() ? 'Tablet' : 'Mobile Phone'),
} satisfies SettingsTable) {}
