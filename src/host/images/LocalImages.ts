/** Pictures that lie on the device, by their "file://" addresses. */

export interface LocalImages {
  /** The address under which the page can show a device file. It changes when the file is written anew. */
  source(fileUrl: string): string
  /** 0 x 0 for a file that is no picture. */
  size(fileUrl: string): Promise<{ width: number; height: number }>
  /** Web documents can't reach the device's files: each "file://" address in them becomes a data address. */
  embed(html: string): Promise<string>
}
