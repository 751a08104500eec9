/** Fonts from files. */

export interface Fonts {
  /** Makes a font file usable under a name and gives the name to use; rejects for a file that is no font. */
  register(name: string, path: string, style?: { weight?: string; style?: string }): Promise<string>
}
