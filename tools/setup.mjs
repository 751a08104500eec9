/**
 * Makes a fresh machine ready, before anything that needs a package runs: installs the packages when the lock file
 * has changed since the last time and, with --browser, looks for the Chromium that the tests drive.
 */
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19))
  stop(`Node 20.19 or later is needed; this is ${process.version}.`)

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
installPackages()
if (process.argv.includes('--browser')) await findOrInstallChromium()

function installPackages() {
  const stamp = 'node_modules/.installed'
  const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return
  console.log('Installing packages ...')
  // `ci` begins with an empty folder, which would pull the ground from under an app that runs from it
  const command = existsSync('node_modules') ? 'install' : 'ci'
  if (run('npm', [command, '--no-audit', '--no-fund', '--loglevel=error']) !== 0)
    stop('The packages could not be installed.')
  writeFileSync(stamp, lock)
}

async function findOrInstallChromium() {
  const { findChromium } = await import('./chromium.mjs')
  if (findChromium()) return
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium ...')
    run('apt-get', ['update', '-qq'])
    run('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium', 'fonts-dejavu-core'])
  }
  if (!findChromium()) stop('Install Chromium, or name its program in the environment variable CHROMIUM.')
}

function run(command, options) {
  return spawnSync(command, options, {
    stdio: ['ignore', 'ignore', 'inherit'],
    shell: process.platform === 'win32',
  }).status
}

function stop(message) {
  console.error(message)
  process.exit(1)
}
