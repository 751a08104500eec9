/** Everything that has to hold before a change is taken: types, lint and format, the production build, every test. */
import { spawnSync } from 'node:child_process'

const STEPS = {
  types: ['tsc'],
  'lint and format': ['biome', 'check', '--error-on-warnings'],
  build: ['vite', 'build', '--logLevel', 'warn'],
  tests: ['vitest', 'run'],
}

for (const [name, [command, ...options]] of Object.entries(STEPS)) {
  console.log(`\n> ${name}`)
  const { status } = spawnSync('npx', ['--no-install', command as string, ...options], { stdio: 'inherit' })
  if (status !== 0) {
    console.error(`\nFailed: ${name}`)
    process.exit(1)
  }
}
