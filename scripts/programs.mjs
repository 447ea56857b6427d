import { execFileSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

/**
 * Returns the path of the first of these programs that is on PATH.
 * @param {string[]} names
 */
export function findProgram(...names) {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(isProgram)
}

/**
 * Installs Debian packages, which only root on Debian can do. Elsewhere it throws an error with the advice.
 * @param {string[]} packages
 * @param {string} advice
 */
export function installPackages(packages, advice) {
  const isRoot = process.getuid?.() === 0
  if (!isRoot || !isProgram('/usr/bin/apt-get')) throw new Error(advice)
  console.log(`Installing ${packages.join(', ')} …`)
  execFileSync('apt-get', ['update'], { stdio: 'ignore' })
  execFileSync('apt-get', ['install', '-y', '--no-install-recommends', ...packages], { stdio: 'inherit' })
}

/** @param {string} path */
function isProgram(path) {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}
