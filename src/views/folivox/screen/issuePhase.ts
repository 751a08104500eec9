/**
 * How far the printed edition's screen has come with its issue. Whoever asks for one, opens it or gives up tells it here, and
 * nowhere else is it settled what the reader sees, and which request still counts.
 */

export type IssuePhase = Readonly<
  {
    /** The number of the last request. Work for an earlier one has lost its purpose. */
    request: number
    /** The login that is being checked. */
    login?: object
  } & Step
>

type Step =
  /** There is nothing to read, and nothing is on its way. */
  | { name: 'empty'; inView: 'launchPicture' }
  /** It is being settled which issue opens, and in which paper. Until then the open one stays. */
  | { name: 'choosing'; inView: InView }
  /** The engine opens it. */
  | { name: 'opening'; inView: InView }
  /** `isNew`: the issue has just come from the server. */
  | { name: 'reading'; inView: 'issue'; isNew: boolean }
  /** The reader has left the printed edition: nothing begins any more. */
  | { name: 'left'; inView: 'launchPicture' }

type InView = 'launchPicture' | 'otherPaper' | 'download' | 'issue'

export type PhaseEvent =
  /** For an issue. */
  | { type: 'asked' }
  /** For another paper, of which an issue follows. */
  | { type: 'paperAsked' }
  | { type: 'handedToEngine'; request: number }
  /** The engine opens another issue than the one in view, or another version of it. */
  | { type: 'madeWay' }
  | { type: 'downloadStarted' }
  | { type: 'downloadEnded' }
  /** An issue can be read. */
  | { type: 'opened'; isNew?: boolean }
  /** Nothing more is done for the request. `isOpen`: there is an issue to read, whichever it is. */
  | { type: 'ended'; request: number; isOpen: boolean }
  | { type: 'loginCheckStarted'; login: object }
  | { type: 'loginCheckEnded'; login: object }
  | { type: 'left' }

export const NOTHING_OPEN: IssuePhase = { request: 0, name: 'empty', inView: 'launchPicture' }

export function nextPhase(phase: IssuePhase, event: PhaseEvent): IssuePhase {
  const { request, login, inView } = phase
  const common = { request, login }
  const isChoosing = phase.name === 'choosing'
  if (phase.name === 'left') return phase
  switch (event.type) {
    case 'asked':
      return { login, request: request + 1, name: 'choosing', inView }
    case 'paperAsked':
      return { login, request: request + 1, name: 'choosing', inView: 'otherPaper' }
    case 'handedToEngine':
      return isChoosing && event.request === request ? { ...common, name: 'opening', inView } : phase
    case 'madeWay':
      return {
        ...common,
        name: isChoosing ? 'choosing' : 'opening',
        inView: inView === 'otherPaper' ? inView : 'launchPicture',
      }
    case 'downloadStarted':
      return { ...common, name: isChoosing ? 'choosing' : 'opening', inView: 'download' }
    case 'downloadEnded':
      return isOnItsWay(phase) && inView === 'download' ? { ...phase, inView: 'launchPicture' } : phase
    case 'opened':
      // It was asked for before the one that is being chosen.
      if (isChoosing) return { ...phase, inView: 'issue' }
      return { ...common, name: 'reading', inView: 'issue', isNew: event.isNew ?? false }
    case 'ended':
      if (event.request !== request || !isOnItsWay(phase)) return phase
      if (!event.isOpen) return { ...common, name: 'empty', inView: 'launchPicture' }
      return { ...common, name: 'reading', inView: 'issue', isNew: false }
    case 'loginCheckStarted':
      return { ...phase, login: event.login }
    case 'loginCheckEnded':
      return event.login === login ? { ...phase, login: undefined } : phase
    case 'left':
      return { request: request + 1, name: 'left', inView: 'launchPicture' }
  }
}

/** An issue was asked for, and can't be read yet. */
export const isOnItsWay = ({ name }: IssuePhase): boolean => name === 'choosing' || name === 'opening'
