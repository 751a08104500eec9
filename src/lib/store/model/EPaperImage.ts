/** One picture file of a page. */

export const EPaperImageType = {
  LOW: 'LL',
  GRAPH: 'LG',
  TEXT: 'LT',
  /** All boxes in high resolution; a single one has this, "_" and its file name. */
  HR: 'HR',
  HR_ZIP: 'HR_ZIP',
  /** The text layer, drawn by the app. */
  PNG: 'PNG',
} as const

export const EPaperImageName = {
  LOW: 'low.jpg',
  GRAPH: 'graph.jpg',
  GIF: 'text.gif',
  PDF: 'pagetext.pdf',
  PNG: 'pagetext.png',
  PNG_FALLBACK: 'text.png',
  HR_ZIP: 'archive.zipgraph',
  /** A pattern: of the picture or the text of one box. */
  HR: 'pag_[0-9]+_[0-9]+.(jpg|gif)',
} as const

const TYPES: Record<string, string> = {
  [EPaperImageName.LOW]: EPaperImageType.LOW,
  [EPaperImageName.GRAPH]: EPaperImageType.GRAPH,
  [EPaperImageName.GIF]: EPaperImageType.TEXT,
  [EPaperImageName.PDF]: EPaperImageType.TEXT,
  [EPaperImageName.PNG]: EPaperImageType.PNG,
  [EPaperImageName.PNG_FALLBACK]: EPaperImageType.PNG,
  [EPaperImageName.HR_ZIP]: EPaperImageType.HR_ZIP,
}

const NAMES: Record<string, string> = {
  [EPaperImageType.LOW]: EPaperImageName.LOW,
  [EPaperImageType.GRAPH]: EPaperImageName.GRAPH,
  [EPaperImageType.PNG]: EPaperImageName.PNG,
  [EPaperImageType.HR_ZIP]: EPaperImageName.HR_ZIP,
}

export class EPaperImage {
  private pageId = Number.NaN
  /** Empty for a file that is no picture of a page. */
  private type = ''
  /** Pictures that are read back from an issue's database have none. */
  private name = ''
  /** The file's path below the base directory, with or without "./". */
  private base64 = ''
  private width = Number.NaN
  private height = Number.NaN
  private outdated = false

  setPageId(pageId: number): void {
    this.pageId = pageId
  }
  getPageId(): number {
    return this.pageId
  }
  setType(type: string): void {
    this.type = type
  }
  getType(): string {
    return this.type
  }
  setTypeByName(name: string): void {
    const isTile = new RegExp(EPaperImageName.HR).test(name)
    this.type = TYPES[name] ?? (isTile ? `${EPaperImageType.HR}_${name}` : '')
  }
  setName(name: string): void {
    this.name = name
  }
  /** The file to fetch or to open for this type. The text layer is smaller as a GIF. */
  getName(dataSaveMode: boolean): string {
    if (this.isText()) return dataSaveMode ? EPaperImageName.GIF : EPaperImageName.PDF
    return NAMES[this.type] ?? this.name
  }
  setBase64(base64: string): void {
    this.base64 = base64
  }
  getBase64(): string {
    return this.base64
  }
  setWidth(width: number): void {
    this.width = width
  }
  getWidth(): number {
    return this.width
  }
  setHeight(height: number): void {
    this.height = height
  }
  getHeight(): number {
    return this.height
  }

  /** Of an earlier version of its page: it is shown until the new one has come. */
  isOutdated(): boolean {
    return this.outdated
  }
  setOutdated(outdated: boolean): void {
    this.outdated = outdated
  }
  /**
   * Types of which this image sends away the outdated ones. The small picture alone shows a whole page; the other two show it
   * only together, above the small one.
   */
  getTypesReplaced(): string[] {
    const { LOW, GRAPH, TEXT, PNG } = EPaperImageType
    if (this.isLow()) return [LOW, GRAPH, TEXT, PNG]
    return this.isGraph() || this.isText() ? [GRAPH, TEXT, PNG] : []
  }

  isLow(): boolean {
    return this.type === EPaperImageType.LOW
  }
  isGraph(): boolean {
    return this.type === EPaperImageType.GRAPH
  }
  isText(): boolean {
    return this.type === EPaperImageType.TEXT
  }
  /** Also the archive of all boxes. */
  isHighRes(): boolean {
    return this.type.includes(EPaperImageType.HR)
  }
  isHighResZip(): boolean {
    return this.type === EPaperImageType.HR_ZIP
  }
  isTextPNG(): boolean {
    return this.type === EPaperImageType.PNG
  }
  isTextGIF(): boolean {
    return this.#isNamed(EPaperImageName.GIF)
  }
  isTextPDF(): boolean {
    return this.#isNamed(EPaperImageName.PDF)
  }

  #isNamed(name: string): boolean {
    return this.name ? this.name === name : this.base64.endsWith(name)
  }
}
