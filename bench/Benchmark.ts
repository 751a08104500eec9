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
  /** Milliseconds from opening a built page to the first thing that shows on it. */
  firstDrawing(page: 'app' | 'empty page'): Promise<number>
}
