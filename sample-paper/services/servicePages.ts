/** What lies under "/services/": pages of other sites, which articles show in frames, and the scripts that come with them. */
import { readFileSync } from 'node:fs'
import { failure, html, javascript, type Operation } from '../answers.ts'
import { entry } from '../switches.ts'

const textOf = (name: string) => readFileSync(new URL(name, import.meta.url), 'utf8')

const FILES = {
  'player.html': html(textOf('./player.html')),
  'post.html': html(textOf('./post.html')),
  'posts.js': javascript(textOf('./posts.js')),
  'vote.html': html('<!doctype html><title>The vote</title>Thank you. 411 of 902 readers say the same.'),
}

export const serviceFile: Operation = ({ path }) =>
  entry(FILES, path.replace('/services/', '')) ?? failure(404, 'There is no such service.')
