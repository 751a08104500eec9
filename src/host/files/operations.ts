/**
 * What all operations on the device's files have in common: they take effect in the order of their calls, files that
 * someone holds open are closed first, changes are counted, and failures say what was being done.
 */
import { folderOf, isWithin } from './devicePath.ts'

type Operation = {
  /** Such as "copy /a to /b", for the error. */
  doing: string
  /** Paths that others may read at the same time. */
  shares?: string[]
  /** Paths that nobody else may use meanwhile. */
  takes?: string[]
}

type Turn = Required<Omit<Operation, 'doing'>> & { end: Promise<void> }

const turns = new Set<Turn>()
const closers = new Set<(path: string) => Promise<void>>()
const changes = new Map<string, number>()

/** Pictures that the browser remembers from an earlier start must not pass for the present ones. */
const STARTED = Date.now()

/** What the browser's errors mean here, by their names. */
const REASONS: Record<string, string> = {
  NotFoundError: 'there is no such file or folder',
  QuotaExceededError: 'the device is full',
  TypeMismatchError: 'a folder stands where a file belongs, or a file where a folder belongs',
  InvalidModificationError: 'a folder stands where a file belongs',
  NoModificationAllowedError: 'it is open elsewhere',
}

export async function operate<Result>(operation: Operation, work: () => Promise<Result>): Promise<Result> {
  try {
    return await inTurn(operation, work)
  } catch (cause) {
    const { name, message } = cause instanceof Error ? cause : new Error(String(cause))
    throw Object.assign(new Error(`Can't ${operation.doing}: ${REASONS[name] ?? message}`, { cause }), {
      name,
    })
  }
}

/** An operation that moves, replaces or deletes what lies under the paths it takes. */
export function change<Result>(
  operation: Operation & { takes: string[] },
  work: () => Promise<Result>,
): Promise<Result> {
  return operate(operation, async () => {
    await closeOpen(operation.takes)
    try {
      return await work()
    } finally {
      for (const path of operation.takes) changes.set(path, (changes.get(path) ?? 0) + 1)
    }
  })
}

export async function closeOpen(paths: string[]): Promise<void> {
  await Promise.all(paths.flatMap(path => [...closers].map(close => close(path))))
}

export function onBeforeReplace(close: (path: string) => Promise<void>): () => void {
  closers.add(close)
  return () => closers.delete(close)
}

export function versionOf(path: string): number {
  const above = path === '/' ? STARTED : versionOf(folderOf(path))
  return above + (changes.get(path) ?? 0)
}

function inTurn<Result>(
  { shares = [], takes = [] }: Operation,
  work: () => Promise<Result>,
): Promise<Result> {
  const earlier = [...turns].filter(
    turn => meet(takes, turn.takes) || meet(takes, turn.shares) || meet(shares, turn.takes),
  )
  const result = Promise.all(earlier.map(turn => turn.end)).then(work)
  const end = result.then(
    () => {},
    () => {},
  )
  const turn = { shares, takes, end }
  turns.add(turn)
  end.then(() => turns.delete(turn))
  return result
}

const meet = (some: string[], others: string[]) =>
  some.some(path => others.some(other => isWithin(path, other) || isWithin(other, path)))
