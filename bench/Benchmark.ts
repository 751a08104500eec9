/** What a file `bench/<name>.bench.ts` exports as its default. It runs inside the app's page. */
export type Benchmark = {
  /** What is measured, and against what. */
  name: string
  /** The highest ratio that is good; without one the figures are there to show a slowdown. */
  limit?: number
  run(context: BenchmarkContext): Promise<{ ratio?: number; details: string }>
}

export type BenchmarkContext = {
  /** Origins of the sample paper's two ports. */
  paper: string
  pages: string
  /** A finger draws the page's content up, quickly and by more than half of the page. */
  swipeUp(): Promise<void>
  /** A finger throws the page's content to the left, as quickly as thumbs do. */
  throwLeft(): Promise<void>
  /** From now on the processor has so many times less time for the page. */
  slowDown(times: number): Promise<void>
  /** Two fingers enlarge what lies in the middle of a phone's screen. */
  pinch(): Promise<void>
  /** One finger moves that about. */
  drag(): Promise<void>
  /** After whatever nobody needs any more has been cleared away. */
  usedMemory(): Promise<UsedMemory>
  firstDrawing(page: 'app' | 'empty page'): Promise<DrawingTimes>
  /** Opens the built app with an issue on the device. */
  firstPage(): Promise<FirstPageTimes>
  /** The same on a device that has never seen the app, over a real line. */
  firstVisit(): Promise<FirstVisitTimes>
}

/** Of the page's scripts, and the elements that they hold. */
export type UsedMemory = { bytes: number; elements: number }

/** In milliseconds. */
export type FirstPageTimes = {
  /** One after the other, from opening the app until the first page shows. */
  steps: Record<string, number>
  /** Of that page's picture, alone. */
  decoding: number
}

/** In milliseconds. */
export type FirstVisitTimes = {
  /** From opening the app until the first page shows. */
  firstPage: number
  /** That have come until then. */
  bytes: number
  /** For as many bytes in one answer. */
  alone: number
}

/** Milliseconds from opening a built page. */
export type DrawingTimes = {
  /** To the first thing that shows on it. */
  drawing: number
  /** To the first text that its own components draw. */
  started: number
}
