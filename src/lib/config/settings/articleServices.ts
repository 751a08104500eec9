/** The index of an edition, and what readers can do with an article: share, print, translate, listen. */
import { isYes } from '../../utils/json'
import { MAX_SHARE_CHECK_TYPES } from '../paperSetupConstants'
import { keys } from './keys'
import { decimalOr, flag, flagOn, integer, integerFlag, integerOr, type SettingsTable, text } from './rules'

const enableTabIndexMode = flag(keys.enable_tab_index_mode)

export const articleServiceSettings = {
  /** "all_art", "list_main_thumbs", or a plain list. */
  tocStyle: text(keys.toc_style, 'list'),
  enableTabIndexMode,
  /** Offered wherever there are tabs, unless the paper says otherwise. */
  showTabIndexModeCustomization: texts =>
    isYes(texts(keys.show_tab_index_mode_customization) || enableTabIndexMode(texts)),
  /** Where special sections stand: "1" or "top", "0" or "bottom", "left", "right"; all else hides them. */
  specialBeforeIndexTablet: text(keys.special_before_index_tablet),
  specialBeforeIndexPhone: text(keys.special_before_index_phone),
  specialBeforeIndex: text(keys.special_before_index),

  enableShare: flagOn(keys.enable_share),
  /** Placeholders in these three stand for the paper's name and the article's title. */
  emailSubject: text(keys.email_subject),
  emailContent: text(keys.email_content),
  twitterText: text(keys.twitter_text),
  /** Of one edition on one day; 0 for no limit. */
  maxShares: integer(keys.max_shares, 0),
  maxSharesCheckType: integer(keys.max_shares_check_type, MAX_SHARE_CHECK_TYPES.LOCAL),
  messageMaxShare: text(keys.message_max_share),

  enablePrint: flagOn(keys.print_enabled),
  /** Otherwise A4. */
  printToLetter: flagOn(keys.print_to_letter),
  printMargin: integer(keys.print_margin, 10),

  translationAvailable: flag(keys.translation_available),
  /** The paper's own server when empty. */
  translationServer: text(keys.translation_server),

  enableTextToSpeech: integerFlag(keys.enable_text_to_speech, 1),
  enableTextToSpeechPlayer: integerFlag(keys.enable_text_to_speech_player),
  /** 0 leaves it to the device. */
  textToSpeechRate: decimalOr(keys.text_to_speech_rate, 0),
  /** In characters. */
  textToSpeechChunkLength: integerOr(keys.text_to_speech_chunk_length, 1000),
} satisfies SettingsTable
