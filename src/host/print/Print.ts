/** The system's print dialog. */

export type PrintJob = { name: string; landscape?: boolean; letter?: boolean } & (
  | { html: string }
  /** A document's path on the device, or its address. */
  | { document: string }
)

export interface Print {
  /** The job's name; a browser doesn't tell whether the person cancelled. */
  print(job: PrintJob): Promise<string>
}
