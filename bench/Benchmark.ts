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
  firstDrawing(page: 'app' | 'empty page'): Promise<DrawingTimes>
}

/** Milliseconds from opening a built page. */
export type DrawingTimes = {
  /** To the first thing that shows on it. */
  drawing: number
  /** Until the launch screen, if there is one, has made way for the page's own components. */
  started: number
}
