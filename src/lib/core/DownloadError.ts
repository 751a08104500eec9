/** Why a file could not be fetched from the paper's server, for those who act upon the reason. */

export const DOWNLOAD_ERROR_CODES = {
  /** The transfer failed: no connection, no answer in time, or an answer that broke off. */
  TIMEOUT: 0,
  NO_GRANTS: 1,
  INVALID_ZIP: 2,
  NO_ZIP: 3,
  GENERIC_ERROR: 4,
  /** The reader's network address opens the issue, and he has just been logged in by it. */
  NO_GRANTS_ALLOWED_IP: 5,
  SERVICE_ERROR: 6,
  /** Never the server's word: what came could not be stored. */
  DEVICE_FULL: 7,
} as const

/** In the "warning" of the header "Vm-Validation-Warning", which comes with an issue that was handed out. */
export const DOWNLOAD_WARNING_CODES = { VALIDATION_WARNING: 1 } as const

export type DownloadErrorCode = (typeof DOWNLOAD_ERROR_CODES)[keyof typeof DOWNLOAD_ERROR_CODES]

export class DownloadError extends Error {
  override name = 'DownloadError'
  /** What the server says about its refusal. */
  params: Record<string, unknown> = {}

  constructor(
    readonly code: DownloadErrorCode,
    message: string,
  ) {
    super(message)
  }

  getCode(): DownloadErrorCode {
    return this.code
  }

  getMessage(): string {
    return this.message
  }

  setParams(params: Record<string, unknown>): void {
    this.params = params
  }

  getParams(): Record<string, unknown> {
    return this.params
  }
}

/** Another attempt would end in the same way. */
export function isFinal(error: unknown): error is DownloadError {
  const { TIMEOUT, SERVICE_ERROR } = DOWNLOAD_ERROR_CODES
  return error instanceof DownloadError && error.code !== TIMEOUT && error.code !== SERVICE_ERROR
}
