/** A paper can have extra papers, whose setups are named after its own. */

export type XpSetupParts = {
  mainpSetup: string
  /** The extra paper's own name; missing when the setup is not one. */
  xpSetup?: string
}

/** Between the names of a paper setup and of an extra paper in it. */
export const EXTRA_PAPER = '-xp-'

export function parseXpSetup(pSetup: string): XpSetupParts {
  const [mainpSetup = '', xpSetup] = pSetup.split(EXTRA_PAPER)
  return { mainpSetup, xpSetup }
}
