/** One opening of an issue, from the reader's wish until he can read it. All that is done for it knows it by its number. */
import type { PaperSetupConfig } from '../../config/PaperSetupConfig'
import { Errand } from '../../core/Errand'
import type { NewspaperIssue } from '../../store/NewspaperIssue'

/** What isn't named is chosen for the reader. */
export type Choice = {
  /** A date such as "20240305". */
  issue?: string
  edition?: string
  /** When the server no longer has it: who has just logged in has come for the paper, not for a day. */
  orNewest?: boolean
  /** In place of the open paper. */
  setup?: PaperSetupConfig
  /** On the first page, also when it is the issue that he reads or has read last. */
  beginsAnew?: boolean
}

/** Milliseconds in which the same choice again is a second tap. */
const TAP = 2000

let count = 0

export class Opening extends Errand {
  readonly number = ++count
  readonly #time = Date.now()
  /** A page of the paper leads the reader on, or tells him why he can't have the issue. */
  hasPage = false
  /** How often the issue didn't come. */
  failures = 0
  /** Ways that are tried only once: two papers may name each other. */
  readonly tried = new Set<string>()

  constructor(
    public choice: Choice = {},
    /** What lay open until then. It comes back when this issue can't be had. */
    public before?: NewspaperIssue,
  ) {
    super()
  }

  isFor({ issue, edition, setup }: Choice): boolean {
    const { choice } = this
    const isSame = choice.issue === issue && choice.edition === edition
    return isSame && choice.setup?.storageKey === setup?.storageKey && Date.now() - this.#time < TAP
  }
}
