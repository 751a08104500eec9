/** The newsstand: the paper's editions as a tree, each with the days on which it appeared. */

export type StandEdition = {
  label?: string
  subtitle?: string
  /** Mornings ago. */
  days?: readonly number[]
  /** Its pages, by their file names, where it isn't printed as a whole of its own. The first is its front page. */
  pages?: readonly string[]
  /** The paper that has it; the one that was asked, if none. */
  paper?: string
  /** Below "/news/" of the paper's server. */
  icon?: string
  /** How the newsstand treats it, in its own words. */
  flags?: Partial<Record<Flag, true>>
  group?: Record<string, StandEdition>
}

type Flag = 'is_secondary_edition' | 'is_shortcut_edition' | 'is_placeholder_edition'

/** An older issue than those that the paper lists, which the newsstand still has. */
export const KEPT_ISSUE = 28

const everyDay = (count: number) => Array.from({ length: count }, (_, daysAgo) => daysAgo)

const isSecondary = { flags: { is_secondary_edition: true } } as const

/** By name. What stands behind "---" in one says that its issues come only when somebody looks for them. */
export const standEditions: Record<string, StandEdition> = {
  Main: { label: 'Ellory &amp; Bay', days: everyDay(14) },
  Harbour: {
    subtitle: 'For those who are up before the gulls',
    days: [0, 2, 4, 6, KEPT_ISSUE],
    pages: ['A08_0', 'A02_0', 'A04_0', 'B08_0'],
  },
  North: { label: 'The North', days: everyDay(10), paper: 'north', icon: 'compass.png' },
  Regions: {
    ...isSecondary,
    group: {
      Coast: { days: [0, 1, 3], paper: 'north', pages: ['B05_0', 'B06_0'] },
      Valleys: { days: [0, 7], paper: 'north', pages: ['N02_0', 'N03_0', 'N07_0'] },
    },
  },
  'Books---1': { ...isSecondary, label: 'Books', days: [1, 8], paper: 'north', pages: ['B02_0', 'B01_0'] },
  Schools: { ...isSecondary, days: [5], paper: 'north', pages: ['B03_0', 'B07_0'] },
  Inserts: {
    flags: { is_shortcut_edition: true },
    group: {
      Kitchen: { days: [0, 7], paper: 'north', pages: ['B06_0', 'B07_0'] },
      Sport: { days: [0, 1, 3, 5, 7], paper: 'north', pages: ['B04_0', 'B05_0', 'N06_0'] },
    },
  },
  Almanac: {
    flags: { is_placeholder_edition: true },
    days: [KEPT_ISSUE],
    paper: 'north',
    pages: ['N08_0', 'B08_0'],
  },
  Ostmer: {
    label: 'The Ostmer Packet',
    subtitle: 'Our neighbours across the water',
    days: [0],
    paper: 'ostmer',
    pages: ['A06_0'],
  },
}

/** Every edition of the tree with its name. */
export function flatten(tree = standEditions): [name: string, StandEdition][] {
  return Object.entries(tree).flatMap(([name, edition]) => [
    [name, edition],
    ...(edition.group ? flatten(edition.group) : []),
  ])
}

const baseName = (name: string) => name.replace(/---.*/, '')

/** The pages of an edition that is put together from printed pages. */
export function pickedPages(editionName: string | null): readonly string[] | undefined {
  return flatten().find(([name]) => baseName(name) === editionName)?.[1].pages
}
