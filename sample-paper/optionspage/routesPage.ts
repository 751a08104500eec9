/**
 * The options page for apps whose own package draws it, as a web page that speaks like the package: the paper's tabs lie
 * in a frame, and what they ask of the app goes through this page.
 */
import { readFileSync } from 'node:fs'
import { html, type Operation } from '../answers.ts'
import { escapeHtml } from '../sheet.ts'
import { IN_FRAME } from './frame.ts'

/** By the names that the package has for them. */
const TABS: Record<string, string> = { newsstand: 'home' }

export const routesPage: Operation = ({ query }) => {
  const route = query.get('initialRoute') || 'newsstand'
  const params = new URLSearchParams(query)
  params.set('tab', TABS[route] ?? route)
  params.set(IN_FRAME, '1')
  const close = query.get('hideCloseButton') === 'true' ? '' : '<button aria-label="Close">×</button>'
  return html(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>The Ellory Tidings</title>
<script src="/bridge.js"></script>
<style>
  body { margin: 0 }
  iframe { position: fixed; inset: 0; width: 100%; height: 100%; border: 0 }
  button { position: fixed; top: 4px; right: 4px; z-index: 1; width: 44px; height: 44px; border: 0; background: none; font: 28px/1 system-ui; color: #b5422f }
</style>
${close}
<iframe title="The options page" src="${escapeHtml(`/tidings/optionspage.stable.1/options.php?${params}`)}"></iframe>
<script>${readFileSync(new URL('routes.js', import.meta.url), 'utf8')}</script>
</html>`)
}
