/** What pages can have the app do, as a table: the first command whose name is part of the request counts. */
import { Logger } from '../../../lib/utils/Logger'

export type Command<Request> = [names: string | readonly string[], run: (request: Request) => unknown]

/** False when no command has that name. One that fails ends there. */
export async function obey<Request>(
  commands: readonly Command<Request>[],
  asked: string,
  request: Request,
): Promise<boolean> {
  const isMeant = (name: string) => asked.includes(name)
  const command = commands.find(([names]) => [names].flat().some(isMeant))
  if (!command) return false
  const [names, run] = command
  try {
    await run(request)
  } catch (error) {
    Logger.warn(`The options page’s "${names}" failed:`, error)
  }
  return true
}
