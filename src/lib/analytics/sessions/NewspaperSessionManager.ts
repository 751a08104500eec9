/** The sessions with the printed edition. */
import type { Report } from '../customDimensions'
import { NewspaperSession } from './NewspaperSession'
import { SessionManagerSingleton, sessionsOf } from './SessionManager'
import { readStoredSession } from './storedSessions'

/**
 * `begin` makes a session from the first report, `parse` one from a stored text.
 */
export const NewspaperSessionManager = sessionsOf(
  () => new SessionManagerSingleton<NewspaperSession>(begin, parse),
)

/**
 * Runs for the report that begins a session; those after it join that session, whatever issue they
 * name.
 */
function begin({ paper, edition, issue }: Report): NewspaperSession {
  return new NewspaperSession(String(paper), String(edition), String(issue))
}

function parse(text: string): NewspaperSession | undefined {
  const { fields, session } = readStoredSession(text) ?? {}
  // Undefined makes the manager's `load` remove the text from the store.
  if (!fields || !session) return undefined
  const { paper, edition, issue } = fields
  return new NewspaperSession(String(paper), String(edition), String(issue), ...session)
}
