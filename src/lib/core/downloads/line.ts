/**
 * Patience with a line that comes and goes. What one download learns of it holds for all: after a failure they go one by one,
 * pause a little longer each time, and begin again as soon as the network is back.
 */
import { patience as ofDevice } from '../../../host/patience'
import { serialQueue } from '../../../host/storage/serialQueue'
import { DOWNLOAD_ERROR_CODES, DownloadError } from '../DownloadError'
import { EventRegister } from '../EventRegister'

/** In milliseconds. */
export const patience = {
  /** When nothing at all has arrived for so long, all downloads count as failed. */
  limit: 30_000,
  /** Before the second attempt. Each further one is longer, up to the longest. */
  firstPause: 500,
  longestPause: 5_000,
  /** Without anything of what the reader waits for, before he is told. */
  silence: 3_000,
}

/** So long after a failure the line counts as weak, and so long without a download it is trusted again. */
const WEAK = 30_000
const FORGOTTEN = 100

const oneByOne = serialQueue()
/** Also those that pause. */
let underWay = 0
let idleSince = 0
let lastFailure = Number.NEGATIVE_INFINITY
/** The first failure since something has arrived. */
let gone: { since: number; error: unknown } | undefined

/** A single attempt. Fails at once when the line has been gone for too long. */
export async function overLine<Result>(download: () => Promise<Result>): Promise<Result> {
  if (underWay === 0 && Date.now() - idleSince > FORGOTTEN) trustLine()
  if (gone && isLineGone()) throw gone.error
  try {
    const isWeak = Date.now() - lastFailure < WEAK
    const result = await counted(isWeak ? oneByOne(download) : download())
    gone = undefined
    return result
  } catch (error) {
    if (hasBrokenOff(error)) {
      lastFailure = Date.now()
      gone ??= { since: lastFailure, error }
    }
    throw error
  }
}

/** For whoever begins anew, perhaps since the reader asks for it: it has not been gone for any time yet. */
export function trustLine(): void {
  gone = undefined
}

/** After so many attempts. Ends early when the network comes back. */
export function pauseForLine(attempts: number): Promise<void> {
  const { firstPause, longestPause } = patience
  const pause = new Promise<void>(resolve => {
    const end = () => {
      clearTimeout(timer)
      EventRegister.rm(listener)
      resolve()
    }
    const listener = EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => online && end())
    const timer = setTimeout(end, Math.min(longestPause, firstPause * 2 ** (attempts - 1)))
  })
  return counted(pause)
}

/** Calls back after each silence, until the end. `onPiece` is for whatever arrives. */
export function watchSilence(onSilence: () => void): { onPiece(): void; end(): void } {
  const listen = () => setInterval(onSilence, patience.silence * ofDevice.factor)
  let timer = listen()
  const end = () => clearInterval(timer)
  return {
    onPiece() {
      end()
      timer = listen()
    },
    end,
  }
}

async function counted<Result>(work: Promise<Result>): Promise<Result> {
  underWay += 1
  try {
    return await work
  } finally {
    underWay -= 1
    idleSince = Date.now()
  }
}

/** The transfer broke off, or never began. */
export function hasBrokenOff(error: unknown): boolean {
  return error instanceof DownloadError && error.code === DOWNLOAD_ERROR_CODES.TIMEOUT
}

/** The last download has failed for want of a line, whatever the device says of its network. */
export const hasLineBrokenOff = (): boolean => gone !== undefined

export function isLineGone(): boolean {
  return gone !== undefined && Date.now() - gone.since > patience.limit
}
