/** Runs the sample paper for the tests and tells them its addresses. */
import type { TestProject } from 'vitest/node'
import { startSamplePaper } from '../sample-paper/server.ts'

declare module 'vitest' {
  interface ProvidedContext {
    /** Origin of the paper's server, with protocol and port. */
    paper: string
    /** Origin of the second port: the CDN and the paper's web pages. */
    pages: string
  }
}

export default async function setup(project: TestProject) {
  const paper = await startSamplePaper({ port: 0, pagesPort: 0 })
  project.provide('paper', paper.origin)
  project.provide('pages', paper.pagesOrigin)
  return () => paper.close()
}
