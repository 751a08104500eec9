/** The two forms in which the papers' servers write an item's actions: a record as JSON, and names joined by commas. */
import { isRecord, listOf, parseJson, recordOf } from '../../utils/json'
import {
  ACTION_LINK_TO_CATEGORY,
  ACTION_LOAD_EXTERNAL_URL,
  ACTION_OPEN_GALLERY,
  ACTIONS,
  type ItemAction,
  PROPERTIES,
} from './itemActions'

export type ItemActions = {
  main: ItemAction
  /** The item's marks. */
  properties: string[]
  /** What can be pressed on its tile, and on the open article. */
  icons: ItemAction[]
  iconsFullscreen: ItemAction[]
}

/** In a list of names, some bring a value. */
const WITH_VALUE = [
  { action: ACTION_LINK_TO_CATEGORY, field: 'category', pattern: /^link_to_category:(.+)$/s },
  { action: ACTION_LOAD_EXTERNAL_URL, field: 'url', pattern: /^loadExternalURL:(.+)$/s },
  { action: ACTION_OPEN_GALLERY, field: 'icon', pattern: /^openGallery##(.+)$/s },
] as const

export function parseActions(text = ''): ItemActions {
  const json = parseJson(text)
  return json === undefined ? readNames(text.split(',')) : readRecord(recordOf(json))
}

function readRecord({ mainAction, properties, icons, fullpage_icons }: Record<string, unknown>): ItemActions {
  return {
    main: recordOf(mainAction),
    properties: listOf(properties).filter(property => typeof property === 'string'),
    icons: listOf(icons).filter(isRecord),
    iconsFullscreen: listOf(fullpage_icons).filter(isRecord),
  }
}

/** The first action is the main one, the others are icons. Blanks count, and unknown names are passed over. */
function readNames(names: readonly string[]): ItemActions {
  const [main = {}, ...icons] = names.flatMap(readAction)
  return { main, properties: names.filter(name => PROPERTIES.includes(name)), icons, iconsFullscreen: [] }
}

function readAction(name: string): ItemAction[] {
  if (ACTIONS.includes(name)) return [{ action: name }]
  return WITH_VALUE.flatMap(({ action, field, pattern }) => {
    const value = name.match(pattern)?.[1]
    return value === undefined ? [] : [{ action, [field]: value }]
  })
}
