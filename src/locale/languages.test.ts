/** Each language has all texts for readers. Those that are meant to be as in English are named here. */
import { expect, test } from 'vitest'
import { english } from './english'
import { type Language, supportedLanguages } from './languageFiles'
import { loadLanguage, tables } from './languages'

/**
 * Loads every supported language as the app would and holds its table against the English one, so
 * that a text forgotten, misspelt or left in English fails a test. Exceptions stand in lists of
 * names written as plain strings, which small helpers split and pick by language tag. The first
 * test compares names, placeholders and wording; the second looks at the merged texts, where a gap
 * is filled from English.
 */
type Name = keyof typeof english
const names = Object.keys(english) as Name[]

/** Names of texts by languages, both separated by blanks. */
type Lists = Readonly<Record<string, string>>

/** Addresses, and words for those who look after the app. All else readers see or hear. */
const NOT_FOR_READERS = `
  copy_files debug err_reset_notification_email feedback_email_feedback feedback_email_subject
  force_sublayout msg_notification_email_warning msg_reset_notification_email
  msg_valid_notification_email share_event_url str_id support_email`

/**
 * The match is exact in both directions: a text that equals the English one must be listed, and a
 * listed one that gets its own wording must leave the list. Names stay in alphabetical order
 * within an entry, since the sorted findings are compared with them as written. A language without
 * an entry, such as "ar", may have none.
 */
const AS_IN_ENGLISH: Lists = {
  it: `
    btn_account btn_feedback btn_link btn_no btn_ok database filter_max filter_min home layout
    powered_by settings_startup_epaper tutorial voice_stop`,
  de: `
    animation btn_download btn_link font_normal layout normal powered_by settings_zoom_level_normal
    tutorial version voice_stop`,
  'fr-FR': `
    animation article_count btn_contact btn_ok btn_publications btn_thumbnail filter_max filter_min
    font_normal normal pj_continue_to_page_parent settings_startup_epaper settings_zoom_level_normal
    str_date str_page title_bottom_sheet version voice_stop`,
  'nl-NL nl-BE': `
    btn_contact btn_feedback btn_index btn_link btn_ok btn_special_section database filter_max
    filter_min home labels powered_by settings_startup_epaper voice_stop`,
  'es-ES': `
    btn_feedback btn_no btn_ok filter_max filter_min normal settings_startup_epaper
    settings_zoom_level_normal tutorial`,
  'ro-RO': `
    btn_contact btn_index btn_ok card filter_max filter_min font_normal normal powered_by powered_by_who
    settings_startup_epaper settings_startup_rss settings_zoom_level_normal tutorial`,
  sv: `
    animation btn_index btn_ok filter_max filter_min font_normal layout normal settings_startup_epaper
    version`,
  da: `
    btn_disable_log_file btn_download btn_feedback btn_link database filter_min font_normal layout
    normal settings_startup_epaper settings_startup_rss settings_zoom_level_normal version voice_stop`,
  'pt-PT pt-BR': `
    btn_feedback btn_link filter_max filter_min font_normal normal powered_by powered_by_who
    settings_startup_epaper settings_startup_rss settings_zoom_level_normal tutorial voice_stop`,
  'nn-NO': `
    btn_feed database filter_max filter_min font_normal layout normal powered_by_who
    settings_startup_rss`,
  'nb-NO': `
    btn_feed database filter_max filter_min font_normal layout normal settings_startup_rss`,
  sl: `
    filter_max filter_min powered_by powered_by_who`,
}

/** Their callers pass the edition, too. */
const MORE_PLACEHOLDERS: Lists = { 'es-ES': 'msg_new_issue_available_date' }

const words = (text: string) => text.trim().split(/\s+/)
/**
 * Keeps the entries whose key names a wanted language. For "nl-BE" the key "nl-NL nl-BE" splits
 * into two tags, one of which fits, so its names count for both.
 */
const listed = (lists: Lists, isMeant: (languages: string[]) => boolean) =>
  Object.entries(lists).flatMap(([languages, texts]) => (isMeant(words(languages)) ? words(texts) : []))
/**
 * Sorted, because a translation may put them in another order: "{{b}} {{a}}" and "{{a}} {{b}}"
 * both give "{{a}},{{b}}". One that is used twice counts twice. Words chosen by a number, as in
 * "{{count:one|more}}", don't match and aren't compared.
 */
const placeholders = (text: string) => [...text.matchAll(/{{\w+}}/g)].map(String).sort().join()

// English comes first in the list and is skipped, as it would only be compared with itself.
test.each(supportedLanguages.slice(1))(
  '%s has every text that readers see or hear, with the placeholders of the English one',
  async tag => {
    const texts = await textsIn(tag)
    const readers = names.filter(name => !words(NOT_FOR_READERS).includes(name))
    // An empty text counts as missing, too.
    expect(
      readers.filter(name => !texts[name]),
      'missing',
    ).toEqual([])
    expect(
      Object.keys(texts).filter(name => !(name in english)),
      'without an English text',
    ).toEqual([])

    const has = (languages: string[]) => languages.includes(tag)
    const differs = (name: Name) => placeholders(texts[name] ?? '') !== placeholders(english[name])
    // Missing texts are left out here, or each one with a placeholder would be reported a second
    // time.
    const own = names.filter(name => texts[name])
    expect(own.filter(differs), 'with other placeholders').toEqual(listed(MORE_PLACEHOLDERS, has))
    expect(readers.filter(name => texts[name] === english[name]).sort(), 'as in English').toEqual(
      listed(AS_IN_ENGLISH, has),
    )
  },
)

test.each(supportedLanguages)(
  'in %s, texts that are compared differ, and commands are in lower case',
  async tag => {
    const texts = { ...english, ...(await textsIn(tag)) }
    const { settings_startup_rss, settings_startup_epaper, settings_startup_choose } = texts
    // A set drops equal texts, so three remain only if all of them differ.
    expect(new Set([settings_startup_rss, settings_startup_epaper, settings_startup_choose])).toHaveLength(3)
    expect(new Set([texts.default_search, texts.last_search, texts.saved_searches])).toHaveLength(3)

    const commands = names.filter(name => name.startsWith('voice_')).map(name => texts[name])
    expect(commands).toEqual(commands.map(command => command.toLowerCase().trim()))
  },
)

async function textsIn(tag: Language): Promise<Partial<Record<Name, string>>> {
  // A language that fails to load is only logged there and leaves no table; the empty one returned
  // here then makes the first test report its texts as missing.
  await loadLanguage(tag)
  return tables[tag] ?? {}
}
