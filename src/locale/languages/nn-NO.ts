/** Nynorsk where the words differ most in sight, else Bokmål, which its readers know. */
import type { Translation } from '../english'
import { texts as bokmal } from './nb-NO'

export { default as dates } from 'dayjs/locale/nn'

/**
 * Spreads the Bokmål texts first and lays its own over them, so the order matters: a name given
 * below wins, and one that isn't falls through. "btn_more" reads "Meir" here, while "btn_feed"
 * comes from Bokmål. A text added there appears here by itself, but a changed one that is repeated
 * below has to be changed in both places. Placeholders such as {{server}} must stay as they are in
 * English, which the test of the languages checks. Only the texts are inherited: the dates have a
 * locale of their own.
 */
export const texts: Translation = {
  ...bokmal,
  msg_open_from: 'Vil du opne ei avis frå {{server}}?',
  msg_open_here: 'Avisa er open i eit anna vindauge. Vil du lukke ho der og opne ei avis frå {{server}} her?',
  msg_failed: 'Mislukkast',
  msg_loading_comments: 'Lastar kommentarar...',
  msg_max_share: 'Du kan ikkje dele meir frå denne utgåva i dag',

  btn_editions: 'Utgåver',
  btn_fit_page: 'Heile sida',
  btn_link: 'Lenkje',
  btn_more: 'Meir',
  btn_reset: 'Nullstill',
  btn_set_as_default: 'Vel som standard',
  btn_settings: 'Innstillingar',
  btn_special_section: 'Bilaga',
  btn_store: 'Kiosk',

  str_custom: 'Eigendefinert',
  str_description: 'Skildring:',
  str_editor_picks: 'Berre det redaksjonen tilrår',
  str_from: 'Frå',
  str_media: 'Bilete og film:',
  str_more_info: 'Meir informasjon:',
  str_next_events: 'Kommande arrangement',
  str_no_web_site: 'Det er ikkje oppgjeve nokon nettstad for arrangementet.',
  str_not_available: 'Ikkje tilgjengeleg',
  str_this_week: 'Denne veka',
  str_this_weekend: 'I helga',
  str_tomorrow: 'I morgon',

  err_download_edition: 'Noko gjekk gale under nedlasting av utgåva',
  err_download_edition_db: 'Noko gjekk gale under nedlasting av data for utgåva',

  sort_by_date: 'Sorter etter tid',

  job_temporary: 'Mellombels',

  all_events: 'Alle arrangement',
  categories: 'Kategoriar',
  last_search: 'Førre søk',
  offline_download_dialog: 'Vil du laste ned heile utgåva for å lese utan nett?',
  offline_download_warning: 'Heile utgåva er ikkje lasta ned. Delar av sidene kan vere uskarpe.',
  powered_by_who: 'Powered by {{who}}',
  saved_searches: 'Lagra søk',
  user_tip_download:
    'For å laste ned heile utgåver automatisk og lese dei utan nett vel du «Meir» > «Innstillingar» og «Frakoblet modus» som nettverk',
}
