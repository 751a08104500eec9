/** Everything that has to hold before a change is taken: types, lint and format, the production build, every test. */
import { spawnSync } from 'node:child_process'

const STEPS: Record<string, readonly string[]> = {
  types: ['tsc'],
  'lint and format': ['biome', 'check', '--error-on-warnings'],
  build: ['vite', 'build', '--logLevel', 'warn'],
  tests: ['vitest', 'run'],
}

for (const [name, command] of Object.entries(STEPS)) {
  console.log(`\n> ${name}`)
  if (spawnSync('npx', ['--no-install', ...command], { stdio: 'inherit' }).status !== 0) {
    console.error(`\nFailed: ${name}`)
    process.exit(1)
  }
}
