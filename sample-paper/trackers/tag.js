/** Stands in for a tag that statistics are sent with: it reports each command of the page's data layer. */
{
  const recorder = new URL('../tag', document.currentScript.src)
  const report = command => {
    const body = JSON.stringify(Array.from(command))
    fetch(recorder, { method: 'POST', mode: 'no-cors', keepalive: true, body })
  }
  globalThis.dataLayer ??= []
  const layer = globalThis.dataLayer
  for (const command of layer) report(command)
  layer.push = (...commands) => {
    commands.forEach(report)
    return Array.prototype.push.apply(layer, commands)
  }
}
