/*
 * Says the words of many languages to `ShortcutManager` and checks which commands run. One
 * listener, registered anew for each test, offers an entry for every voice group, and its
 * callbacks note the command in `ran`. A test has to load a language and make it the current one
 * before it speaks, because the groups give the words of the current language.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import { getLocaleConfig } from '../../../lib/core/Services'
import { VOICE_GROUPS } from '../../../lib/shortcuts/keyGroups'
import { ShortcutManager } from '../../../lib/shortcuts/ShortcutManager'
import { loadLanguage } from '../../../locale/languages'
import { translations } from '../../../locale/translations'

type Command = keyof typeof VOICE_GROUPS

const ran: Command[] = []
let id = ''

beforeEach(() => {
  ran.length = 0
  getLocaleConfig()
  id = ShortcutManager.register({
    props: { shortcutEnabled: true },
    // The groups are called within the handler, not once at the start, since the tests change the
    // language after registering.
    handleShortcut: () =>
      (Object.keys(VOICE_GROUPS) as Command[]).map(command => ({
        keys: VOICE_GROUPS[command](),
        callback: () => void ran.push(command),
      })),
  })
})
afterEach(() => {
  ShortcutManager.unregister(id)
  // The locale is shared, so the next test would otherwise begin with this one's language.
  translations.locale = 'en'
})

/** In the order of the table below. */
const COMMANDS: Command[] = [
  'GO_UP',
  'WHAT',
  'NEXT',
  'NEXT_PAGE',
  'PREVIOUS',
  'PREVIOUS_PAGE',
  'STOP',
  'READ',
  'CLOSE_APP',
  'ITEM_UP',
  'ITEM_DOWN',
  'ITEM_SELECT',
]

/**
 * A word's place decides which command it stands for, so each string keeps the twelve places of
 * `COMMANDS`.
 */
const PORTUGUESE =
  'voltar, o quê, seguinte, página seguinte, anterior, página anterior, stop, ler, fechar, para cima, para baixo, seleccionar'
const DUTCH =
  'terug, wat, volgende, volgende pagina, vorige, vorige pagina, stop, lezen, sluiten, omhoog, omlaag, selecteren'
const NORWEGIAN = 'tilbake, hva, neste, neste side, forrige, forrige side, stopp, les, lukk, opp, ned, velg'

/** As recognisers write them. */
const SAID = {
  en: 'back, what, next, next page, previous, previous page, stop, read, close, up, down, select',
  it: 'indietro, cosa, avanti, prossima pagina, , pagina precedente, stop, leggi, chiudi, su, giù, seleziona',
  de: 'zurück, was, nächste, Nächste Seite, vorher, Vorherige Seite, stop, lesen, schließen, hoch, runter, wählen',
  'fr-FR':
    'retour, quoi, suivant, page suivante, précédent, page précédente, stop, lire, fermer, haut, bas, choisir',
  'nl-NL': DUTCH,
  'es-ES':
    'atrás, qué, siguiente, siguiente página, anterior, página anterior, para, lee, cierra, arriba, abajo, selecciona',
  'ro-RO':
    'înapoi, ce, următorul, pagina următoare, anterior, pagina anterioară, opriți, citește, închidere, sus, jos, selectați',
  sv: 'tillbaka, vad, nästa, nästa sida, föregående, föregående sida, stopp, läs, stäng, upp, ner, välj',
  da: 'tilbage, hvad, næste, næste side, forrige, forrige side, stop, læs, luk, op, ned, vælg',
  'pt-PT': PORTUGUESE,
  'pt-BR': PORTUGUESE,
  'nl-BE': DUTCH,
  'nn-NO': NORWEGIAN,
  'nb-NO': NORWEGIAN,
  ar: 'إلى الخلف, ماذا, التالي, الصفحة التالية, السابق, الصفحة السابقة, توقف, اقرأ, إغلاق, أعلى, أسفل, اختيار',
  sl: 'nazaj, kaj, naslednji, naslednja stran, prejšnja, prejšnja stran, ustavite, preberite, zapri, navzgor, navzdol, izberite',
}

test.each(Object.entries(SAID))('in %s each command answers to its words', async (tag, words) => {
  await loadLanguage(tag)
  translations.locale = tag
  // Italian has an empty fifth place: `PREVIOUS` shares its word with `GO_UP` and cannot be
  // reached by it.
  const said = words.split(', ')
  for (const sentence of said) ShortcutManager.onVoiceRecognized({ value: [sentence] })
  // Leaves out commands with an empty place, so Italian expects eleven. The exact match also shows
  // that a longer phrase, such as "next page", does not run `NEXT` as well.
  expect(ran).toEqual(COMMANDS.filter((_, index) => said[index]))
})

test('where two commands have one word, the first one runs', async () => {
  await loadLanguage('it')
  translations.locale = 'it'
  // Written with a capital here and without one in the table: case makes no difference.
  ShortcutManager.onVoiceRecognized({ value: ['Indietro'] })
  expect(ran).toEqual(['GO_UP'])
})
