/**
 * How far the printed edition's screen has come with its issue: what the reader sees, and what he is asked. Whoever opens an
 * issue, asks him or gives up tells it here, and nowhere else is that settled. A new phase needs a row in `PHASES`.
 */
import { EventRegister } from '../../../lib/core/EventRegister'
import { hideStoredIssues } from './storedIssuesMenu'

type Phase = {
  /** An issue was asked for, and can't be read yet. */
  isOnItsWay: boolean
  /** The reader is asked something: so it goes away when that is settled, by him or without him. */
  withdraw?(opening: number): void
}

const PHASES = {
  /** There is nothing to read, and nothing is on its way. A page of the paper lies over that. */
  empty: { isOnItsWay: false },
  /** An issue was asked for. Until it can be shown the open one stays. */
  opening: { isOnItsWay: true },
  /** It hasn't come, and the reader is asked how to go on. It may still come by itself. */
  asking: {
    isOnItsWay: true,
    withdraw: opening => EventRegister.emit('WITHDRAW_ALERT', { subject: questionAbout(opening) }),
  },
  /** The same, and all that he has meanwhile are the issues on his device. */
  storedIssues: { isOnItsWay: true, withdraw: hideStoredIssues },
  reading: { isOnItsWay: false },
  /** The reader has left the printed edition: nothing begins any more. */
  left: { isOnItsWay: false },
} satisfies Record<string, Phase>

type PhaseName = keyof typeof PHASES
/** In which the reader is asked something. */
type Asking = {
  [Name in PhaseName]: 'withdraw' extends keyof (typeof PHASES)[Name] ? Name : never
}[PhaseName]

export type IssuePhase = Readonly<{
  name: PhaseName
  inView: 'launchPicture' | 'otherPaper' | 'download' | 'issue'
  /** The number of the last opening. Reports of earlier ones change nothing. */
  opening: number
  /** The issue has just come from the server. */
  isNew: boolean
  /** There may be a newer issue, of which the reader can't be told yet. */
  hasNews: boolean
  /** The login that is being checked. */
  login?: object
}>

export type PhaseEvent =
  /** For an issue. `isElsewhere`: its paper has to be found first. */
  | { type: 'asked'; opening: number; isElsewhere?: boolean }
  /** What is in view belongs to an issue that closes. */
  | { type: 'madeWay'; opening?: number }
  | { type: 'downloadStarted' | 'downloadEnded'; opening: number }
  /** The issue can be read. */
  | { type: 'opened'; opening: number; isNew?: boolean }
  /** The issue hasn't come: what the reader is asked now. */
  | { type: Asking }
  /** There is nothing to read. */
  | { type: 'ended' }
  | { type: 'news'; wait: boolean }
  | { type: 'loginCheckStarted' | 'loginCheckEnded'; login: object }
  | { type: 'left' }

export const NOTHING_OPEN: IssuePhase = {
  name: 'empty',
  inView: 'launchPicture',
  opening: 0,
  isNew: false,
  hasNews: false,
}

export function nextPhase(phase: IssuePhase, event: PhaseEvent): IssuePhase {
  const { inView, opening } = phase
  if (phase.name === 'left') return phase
  if (event.type === 'asked') {
    const { opening, isElsewhere } = event
    return { ...phase, name: 'opening', inView: isElsewhere ? 'otherPaper' : inView, opening, isNew: false }
  }
  if ('opening' in event && event.opening !== undefined && event.opening !== opening) return phase
  switch (event.type) {
    case 'madeWay':
      return { ...phase, inView: inView === 'otherPaper' ? inView : 'launchPicture' }
    case 'downloadStarted':
      return { ...phase, inView: 'download' }
    case 'downloadEnded':
      return inView === 'download' ? { ...phase, inView: 'launchPicture' } : phase
    case 'opened':
      return { ...phase, name: 'reading', inView: 'issue', isNew: event.isNew ?? false }
    case 'ended':
      return { ...phase, name: 'empty', inView: 'launchPicture' }
    case 'news':
      return { ...phase, hasNews: event.wait }
    case 'loginCheckStarted':
      return { ...phase, login: event.login }
    case 'loginCheckEnded':
      return event.login === phase.login ? { ...phase, login: undefined } : phase
    case 'left':
      return { ...NOTHING_OPEN, opening, name: 'left' }
    default:
      return { ...phase, name: event.type }
  }
}

export const isOnItsWay = ({ name }: IssuePhase): boolean => PHASES[name].isOnItsWay

/** The subject of the question how to go on. */
export const questionAbout = (opening: number): string => `opening ${opening}`

export function withdrawQuestion({ name, opening }: IssuePhase): void {
  const { withdraw }: Phase = PHASES[name]
  withdraw?.(opening)
}
