/** Everything that has to hold before a change is taken: types, lint and format, the production build, every test. */
import { spawnSync } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

type Results = { testResults: { name: string; status: string }[] }

/** More failures than these are no accident of one browser's. */
const FILES_TO_TRY_AGAIN = 5

const STEPS: Record<string, () => boolean> = {
  types: () => run('tsc'),
  'lint and format': () => run('biome', 'check', '--error-on-warnings'),
  build: () => run('vite', 'build', '--logLevel', 'warn'),
  tests: () => runTests(),
}

for (const [name, step] of Object.entries(STEPS)) {
  console.log(`\n> ${name}`)
  if (!step()) {
    console.error(`\nFailed: ${name}`)
    process.exit(1)
  }
}

/** A browser that has stopped answering fails every try in it: what failed there has to hold in a new one. */
function runTests(): boolean {
  const folder = mkdtempSync(join(tmpdir(), 'tests-'))
  const results = join(folder, 'results.json')
  try {
    if (run('vitest', 'run', '--reporter=default', '--reporter=json', `--outputFile.json=${results}`))
      return true
    const { testResults }: Results = JSON.parse(readFileSync(results, 'utf8'))
    const failed = testResults.filter(({ status }) => status !== 'passed').map(({ name }) => name)
    if (failed.length === 0 || failed.length > FILES_TO_TRY_AGAIN) return false
    console.log(`\n> once more, in a new browser: ${failed.join(', ')}`)
    return run('vitest', 'run', ...failed)
  } finally {
    rmSync(folder, { recursive: true })
  }
}

function run(command: string, ...options: string[]): boolean {
  return spawnSync('npx', ['--no-install', command, ...options], { stdio: 'inherit' }).status === 0
}
