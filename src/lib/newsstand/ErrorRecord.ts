/** A message for the reader, over the newsstand. */
export type ErrorRecord = { text: string; type: ErrorType }

export const ErrorType = { INFO: 0, WARNING: 1, ERROR: 2 } as const

export type ErrorType = (typeof ErrorType)[keyof typeof ErrorType]
