/**
 * Why a file could not be fetched from the paper's server, and what that means for a reader who waits for his issue. A new
 * reason needs a row here, and nothing else.
 */
import { mapValues } from 'es-toolkit'
import type { tabs } from '../config/OptionspageUtils'

type Reason = {
  code: number
  /** What the server says when it refuses the issue with this number. All others are mishaps on the way. */
  refusal?: string
  /** Another attempt would end in the same way. */
  isFinal: boolean
  /** The issue on the device. "withRight": it goes from a reader who may not have it any more. */
  stored: 'stays' | 'goes' | 'withRight'
  /**
   * The question how to go on, or the tab of the paper's pages that explains it. "otherPaper": the issue is looked for in the
   * paper that the server names, if any; otherwise the first page comes.
   */
  follows: 'question' | 'anotherAttempt' | 'otherPaper' | (typeof tabs)[keyof typeof tabs]
}

const REASONS = {
  /** The transfer failed: no connection, no answer in time, or an answer that broke off. */
  TIMEOUT: { code: 0, isFinal: false, stored: 'stays', follows: 'question' },
  NO_GRANTS: { code: 1, refusal: 'No grants', isFinal: true, stored: 'withRight', follows: 'validation' },
  INVALID_ZIP: { code: 2, refusal: 'The zip is not valid', isFinal: true, stored: 'goes', follows: 'home' },
  NO_ZIP: { code: 3, refusal: 'No zip present', isFinal: true, stored: 'stays', follows: 'otherPaper' },
  GENERIC_ERROR: { code: 4, isFinal: true, stored: 'stays', follows: 'question' },
  /** The reader's network address opens the issue, and he has just been logged in by it. */
  NO_GRANTS_ALLOWED_IP: { code: 5, isFinal: true, stored: 'stays', follows: 'anotherAttempt' },
  SERVICE_ERROR: { code: 6, isFinal: false, stored: 'stays', follows: 'question' },
  /** Never the server's word: what came could not be stored. */
  DEVICE_FULL: { code: 7, isFinal: true, stored: 'stays', follows: 'question' },
} as const satisfies Record<string, Reason>

type Codes = { [Name in keyof typeof REASONS]: (typeof REASONS)[Name]['code'] }
export type DownloadErrorCode = Codes[keyof Codes]

export const DOWNLOAD_ERROR_CODES = mapValues(REASONS, ({ code }) => code) as Codes

const reasons = new Map<number, Reason & { code: DownloadErrorCode }>(
  Object.values(REASONS).map(reason => [reason.code, reason]),
)

/** In the "warning" of the header "Vm-Validation-Warning", which comes with an issue that was handed out. */
export const DOWNLOAD_WARNING_CODES = { VALIDATION_WARNING: 1 } as const

export class DownloadError extends Error {
  override name = 'DownloadError'

  constructor(
    readonly code: DownloadErrorCode,
    message = reasons.get(code)?.refusal,
    /** What the server says about its refusal. */
    public params: Record<string, unknown> = {},
  ) {
    super(message)
  }
}

/** Nothing for any other error. */
export function reasonOf(error: unknown): Reason | undefined {
  return error instanceof DownloadError ? reasons.get(error.code) : undefined
}

/** Another attempt would end in the same way. */
export const isFinal = (error: unknown): error is DownloadError => reasonOf(error)?.isFinal ?? false

/** The server keeps the issue from the reader. */
export const isRefusal = (error: unknown): error is DownloadError => reasonOf(error)?.refusal !== undefined

/** The server says that the reader may not have the issue. */
export const isWithheld = (error: unknown): error is DownloadError => reasonOf(error)?.stored === 'withRight'

/** Nothing when the server refuses no issue with that number. */
export function refusalBy(number: unknown, params: Record<string, unknown>): DownloadError | undefined {
  const reason = reasons.get(Number.parseInt(String(number), 10))
  return reason?.refusal === undefined ? undefined : new DownloadError(reason.code, reason.refusal, params)
}
