/** What pages can have the app do, as a table: the first command whose name is part of the request counts. */
import { Logger } from '../../../lib/utils/Logger'
import type { PageRequest } from './pageRequests'

export type Command<Request> = [names: string | readonly string[], run: (request: Request) => unknown]

/** What a page asks for, with the way back to the document that has asked and to no later one. */
export type Asked = {
  request: PageRequest
  answer(script: string): void
  /** For what the reader decides in his time, where there is only one answer to the question itself. */
  answerLater?(script: string): void
}

export type Outcome = 'done' | 'failed' | 'unknown'

/** `unknown`: no command has that name. One that fails ends there. */
export async function obey<Request>(
  commands: readonly Command<Request>[],
  asked: string,
  request: Request,
): Promise<Outcome> {
  const isMeant = (name: string) => asked.includes(name)
  const command = commands.find(([names]) => [names].flat().some(isMeant))
  if (!command) return 'unknown'
  const [names, run] = command
  try {
    await run(request)
    return 'done'
  } catch (error) {
    Logger.warn(`The options page’s "${names}" failed:`, error)
    return 'failed'
  }
}
