/**
 * The run's diagnostic lines, in one text file that readers can send to the paper: nothing is written unless that is
 * switched on. The browser's console gets warnings and errors in any case. Logging never fails.
 */
import { files } from '../../host/files/Files'
import { DateUtils } from './DateUtils'
import { PlatformUtils } from './PlatformUtils'

type Level = 'D' | 'W' | 'E'

/** Never holds more than the current run's file. */
export const LOG_BASE_PATH = `${files.directories.cache}/logs`

/** Milliseconds between two looks at the waiting lines. */
const STORED_CHECK_INTERVAL = 1000

let pendingWrite: ReturnType<typeof setTimeout> | undefined
let runningWrites = 0
/** Lines that come while the file is being made wait for the same one. */
let starting: Promise<boolean> | undefined

export class Logger {
  static enableLog = false
  /** Adds to each debug line and warning where it comes from. */
  static enableLogCaller = false
  static initializedLogSession = false
  static logSessionFileName = ''
  /** Milliseconds of quiet after which the waiting lines are written. */
  static readonly BULK_TIMEOUT = 5000
  static insertQueue: string[] = []

  static debug(...values: unknown[]): void {
    if (Logger.enableLog) Logger.log('D', Logger.argsToMessage(withCaller(values)))
  }

  static warn(...values: unknown[]): void {
    Logger.log('W', Logger.argsToMessage(withCaller(values)))
  }

  static error(...values: unknown[]): void {
    Logger.log('E', Logger.argsToMessage(values))
  }

  /** Each value after a blank; what has no text is left out. */
  static argsToMessage(values: unknown[]): string {
    return values
      .map(textOf)
      .map(text => (text === undefined ? '' : ` ${text}`))
      .join('')
  }

  static log(level: Level, message: string): void {
    const safe = withoutSecrets(message)
    if (level === 'W') console.warn(safe)
    if (level === 'E') console.error(safe)
    if (Logger.enableLog) Logger.appendLogToFile(`${DateUtils.logTimestamp()} ${safe}`)
  }

  /** The line waits until no other has come for a while. */
  static async appendLogToFile(line: string): Promise<void> {
    if (!(await Logger.createNewSessionLog())) return
    clearTimeout(pendingWrite)
    Logger.insertQueue.push(line)
    pendingWrite = setTimeout(writeLines, Logger.BULK_TIMEOUT)
  }

  /** Begins the run's file unless that is done; false when it can't be named. */
  static createNewSessionLog(): Promise<boolean> {
    starting ??= startFile().finally(() => {
      starting = undefined
    })
    return starting
  }

  /** Ends when no line waits or is being written. */
  static async areLogsStored(): Promise<void> {
    do await new Promise(resolve => setTimeout(resolve, STORED_CHECK_INTERVAL))
    while (Logger.insertQueue.length > 0 || runningWrites > 0)
  }

  static async deleteLogFile(): Promise<void> {
    Logger.initializedLogSession = false
    await files.unlink(LOG_BASE_PATH).catch(() => {})
  }

  static async createLogsFolderIfNotExist(): Promise<void> {
    await files.mkdir(LOG_BASE_PATH).catch(() => {})
  }

  static initFileName(model: string): void {
    if (!model) throw new Error('A log file takes its name from the device, which has none')
    const [day, time, milliseconds] = new Date().toISOString().replace(/[-:Z]/g, '').split(/[T.]/)
    Logger.logSessionFileName = `rn_${day}_${time}_${milliseconds}_${model.replace(/[ .]/g, '_')}.txt`
  }
}

async function startFile(): Promise<boolean> {
  if (Logger.initializedLogSession) return true
  try {
    await Logger.deleteLogFile()
    await Logger.createLogsFolderIfNotExist()
    Logger.initFileName(PlatformUtils.model)
    Logger.initializedLogSession = true
  } catch {
    Logger.initializedLogSession = false
  }
  return Logger.initializedLogSession
}

async function writeLines(): Promise<void> {
  const lines = Logger.insertQueue.splice(0)
  runningWrites++
  await files
    .append(`${LOG_BASE_PATH}/${Logger.logSessionFileName}`, lines.map(line => `${line}\n`).join(''))
    .catch(() => {})
  runningWrites--
}

function withCaller(values: unknown[]): unknown[] {
  return Logger.enableLogCaller ? [...values, new Error().stack] : values
}

function textOf(value: unknown): string | undefined {
  // As JSON an error is an empty record.
  if (typeof value === 'string' || typeof value === 'number' || value instanceof Error) return String(value)
  try {
    return JSON.stringify(value)
  } catch {
    return undefined
  }
}

/** The log leaves the device, and addresses and answers carry what opens a reader's account. */
export function withoutSecrets(message: string): string {
  return message
    .replace(/((?:token|vmuid|password|apikey)"\s*:\s*")(?:[^"\\]|\\.)*/gi, '$1***')
    .replace(/((?:token|vmuid|password|apikey)\\*"?\s*(?:[:=]|%3D)\s*\\*"?)[^\s&"<>#,}\\]*/gi, '$1***')
}
