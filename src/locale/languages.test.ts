/** What each language has texts for, and which of them are meant to be as in English. What isn't named here, all translate. */
import { expect, test } from 'vitest'
import { english } from './english'
import { type Language, loadTexts, supportedLanguages, tables } from './languages'

type Name = keyof typeof english
const names = Object.keys(english) as Name[]

/** Names of texts by languages, both separated by blanks. */
type Lists = Readonly<Record<string, string>>

const ONLY_IN_ENGLISH = `
  android_location_usage_message android_location_usage_title err_disabling_push_notifications
  err_enabling_push_notifications`

/** No other languages have them. */
const ONLY_IN: Lists = {
  'it es-ES pt-PT sl': 'btn_car_mode btn_close_car_mode',
  'sv ar sl': 'btn_add_event str_description str_id str_location str_next_events',
  'it de es-ES pt-PT pt-BR sl': `
    btn_go_back_article btn_go_back_section btn_go_next_article btn_go_next_section
    btn_go_up_choose_issue btn_go_up_general_index btn_go_up_section btn_close_editions
    msg_entering_section msg_download_bundle msg_download_bundle_error msg_press_restart
    selected_page_of_section selected_page_of_index selected_page accessibility_issue_list_header`,
  sl: `
    mixed err_voice_recognition_no_services err_voice_recognition_generic err_voice_recognition debug
    settings_push_scopes`,
  'sv sl': `
    labels err_reset_notification_email feedback_email_subject force_sublayout
    msg_notification_email_warning msg_zip_not_found msg_valid_notification_email
    msg_reset_notification_email share_event_url str_editor_picks str_free str_not_available
    str_published_after_date support_email`,
  'it sl': 'copy_files',
  'it de sv ar sl': 'msg_opening_article',
  'it sv sl': 'sponsored_content',
  'it es-ES pt-PT pt-BR sl': 'msg_simulate_accessibility',
}

const LACKING_IN: Lists = {
  'es-ES': 'btn_account btn_login btn_logout grid_list',
  'nn-NO': 'btn_reload',
  'ro-RO pt-PT pt-BR': 'err_download_edition err_download_edition_db',
  'ro-RO': `
    err_offline offline_download_dialog offline_download_warning user_tip_download_title
    user_tip_download settings_font_size`,
  'nl-NL ro-RO da nl-BE nn-NO nb-NO': 'msg_font_scaling msg_font_scaling_title',
  ar: `
    msg_new_issue_available_title_edition msg_new_issue_available_title_edition_date
    msg_new_issue_available_edition msg_new_issue_available_date msg_new_issue_available_edition_date
    msg_not_on_latest_issue_edition msg_not_on_latest_issue_date msg_not_on_latest_issue_edition_date
    theme_auto voice_what voice_next voice_next_page voice_previous voice_previous_page voice_stop
    voice_read voice_close voice_up voice_down voice_select`,
  'es-ES ro-RO pt-PT pt-BR': 'retry',
  sv: `
    settings_restore_defaults settings_article_mode_only_text settings_article_mode_text_and_graphics
    settings_navigation_arrows`,
  sl: 'settings_manage_privacy_preferences',
  'fr-FR': 'btn_to',
  'nn-NO nb-NO': 'str_date',
}

const AS_IN_ENGLISH: Lists = {
  it: `
    btn_account btn_feedback btn_link btn_login btn_logout btn_no btn_ok btn_store database
    feedback_email_feedback filter_max filter_min font_extra_large font_extra_small home layout
    powered_by settings_startup_epaper tutorial voice_stop`,
  de: `
    animation btn_back btn_download btn_link btn_login feedback_email_feedback font_normal home layout
    normal powered_by settings_zoom_level_normal str_byline tutorial version voice_down voice_stop
    voice_up`,
  'fr-FR': `
    animation article_count btn_account btn_back btn_contact btn_editions btn_login btn_ok
    btn_publications btn_thumbnail feedback_email_feedback filter_max filter_min font_extra_large
    font_normal normal pj_continue_to_page_parent settings_startup_epaper settings_zoom_level_normal
    str_byline str_date str_page title_bottom_sheet version voice_select voice_stop voice_up`,
  'nl-NL nl-BE': `
    btn_contact btn_feedback btn_index btn_link btn_ok btn_reset btn_special_section database
    feedback_email_feedback filter_max filter_min home layout open powered_by reset
    settings_startup_epaper show str_custom voice_close voice_down voice_select voice_stop voice_up`,
  'es-ES': `
    btn_feedback btn_no btn_ok card feedback_email_feedback filter_max filter_min normal powered_by_who
    settings_startup_epaper settings_zoom_level_normal show total_favorites tutorial`,
  'ro-RO': `
    btn_contact btn_index btn_login btn_logout btn_ok btn_reset btn_skip card clear_cache
    feedback_email_feedback filter_max filter_min font_normal layout loading msg_clear_cache normal
    powered_by powered_by_who reset settings_startup_epaper settings_startup_rss
    settings_zoom_level_normal show str_byline tutorial`,
  sv: `
    animation btn_index btn_ok connection_0 feedback_email_feedback filter_max filter_min font_normal
    force_sublayout layout normal settings_startup_epaper share_event_url str_byline str_id
    support_email version`,
  da: `
    btn_disable_log_file btn_download btn_feedback btn_link database feedback_email_feedback filter_min
    font_normal grid layout normal settings_startup_epaper settings_startup_rss
    settings_zoom_level_normal str_byline version voice_stop`,
  'pt-PT': `
    btn_feedback btn_link btn_login btn_logout feedback_email_feedback filter_max filter_min font_normal
    home layout normal powered_by powered_by_who settings_startup_epaper settings_startup_rss
    settings_zoom_level_normal toggle toggle_layout tutorial voice_stop`,
  'pt-BR': `
    btn_continue btn_feedback btn_link btn_login btn_logout feedback_email_feedback filter_max
    filter_min font_normal home layout normal powered_by powered_by_who settings_startup_epaper
    settings_startup_rss settings_zoom_level_normal toggle toggle_layout tutorial voice_stop`,
  'nn-NO': `
    btn_editions btn_feed database feedback_email_feedback filter_max filter_min font_extra_large
    font_normal layout normal powered_by_who settings_startup_rss str_byline`,
  'nb-NO': `
    btn_editions btn_feed database feedback_email_feedback filter_max filter_min font_extra_large
    font_normal layout normal settings_startup_rss str_byline`,
  ar: 'feedback_email_feedback',
  sl: `
    btn_fit_page feedback_email_feedback filter_max filter_min powered_by powered_by_who share_event_url
    str_id support_email`,
}

/** Their callers pass the edition, too. */
const MORE_PLACEHOLDERS: Lists = { 'es-ES': 'msg_new_issue_available_date' }

const words = (text: string) => text.trim().split(/\s+/)
const listed = (lists: Lists, isMeant: (languages: string[]) => boolean) =>
  Object.entries(lists).flatMap(([languages, texts]) => (isMeant(words(languages)) ? words(texts) : []))
const placeholders = (text: string) => [...text.matchAll(/{{\w+}}/g)].map(String).sort().join()

test.each(supportedLanguages.slice(1))(
  '%s has its texts, with the placeholders of the English ones',
  async tag => {
    const has = (languages: string[]) => languages.includes(tag)
    const lacking = [
      ...words(ONLY_IN_ENGLISH),
      ...listed(ONLY_IN, languages => !has(languages)),
      ...listed(LACKING_IN, has),
    ]
    const texts = await textsIn(tag)
    expect(
      names.filter(name => !texts[name] !== lacking.includes(name)),
      'missing or needless',
    ).toEqual([])
    expect(
      Object.keys(texts).filter(name => !(name in english)),
      'without an English text',
    ).toEqual([])

    const own = names.filter(name => texts[name])
    const differs = (name: Name) => placeholders(texts[name] ?? '') !== placeholders(english[name])
    expect(own.filter(differs), 'with other placeholders').toEqual(listed(MORE_PLACEHOLDERS, has))
    expect(own.filter(name => texts[name] === english[name]).sort(), 'as in English').toEqual(
      listed(AS_IN_ENGLISH, has),
    )
  },
)

test.each(supportedLanguages)(
  'in %s, texts that are compared differ, and commands are in lower case',
  async tag => {
    const texts = { ...english, ...(await textsIn(tag)) }
    const { settings_startup_rss, settings_startup_epaper, settings_startup_choose } = texts
    expect(new Set([settings_startup_rss, settings_startup_epaper, settings_startup_choose])).toHaveLength(3)
    expect(new Set([texts.default_search, texts.last_search, texts.saved_searches])).toHaveLength(3)

    const commands = names.filter(name => name.startsWith('voice_')).map(name => texts[name])
    expect(commands).toEqual(commands.map(command => command.toLowerCase().trim()))
  },
)

async function textsIn(tag: Language): Promise<Partial<Record<Name, string>>> {
  await loadTexts(tag)
  return tables[tag] ?? {}
}
