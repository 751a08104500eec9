/** Why a reader could not be logged in. */

/** The codes of the paper's server. Those that say so are the app's own. */
export const PROT_ERROR = {
  /** The app's: no answer at all. */
  TIMEOUT: -1,
  LOGGED_IN: 0,
  TOO_MANY_LOGINS: 1,
  WRONG_PASSWORD: 2,
  NO_COOKIES: 3,
  NOT_LOGGEDIN: 4,
  /** The app's: an answer that can't be read. */
  GENERAL_ERROR: 5,
  MUST_ACTIVATE: 6,
  VALIDATED: 7,
  NOT_VALIDATED: 8,
  MUST_PAY: 9,
  VALIDATION_ERROR: 10,
  VALIDATION_ERROR_DB: 11,
  VALIDATION_DELETED_USER: 12,
  /** The login holds; the server only warns. */
  TOO_MANY_LOGINS_ALERT: 13,
  WRONG_IP: 14,
  ADMIN: 15,
  GUEST: 16,
  NO_USER: 20,
  /** The app's: the app that holds the reader takes care of the login. */
  DELEGATED: 99,
} as const

export type LoginErrorCode = (typeof PROT_ERROR)[keyof typeof PROT_ERROR]

export class LoginError extends Error {
  override name = 'LoginError'

  constructor(
    readonly code: LoginErrorCode,
    message: string,
    /** The server's answer, if there was one. */
    readonly data?: unknown,
  ) {
    super(message)
  }

  static hasCode(error: unknown, code: LoginErrorCode): boolean {
    return error instanceof LoginError && error.code === code
  }
}
