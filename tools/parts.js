/** Puts the parts of the built app together. Each script hands in one, which runs when it is asked for. */
globalThis.appParts = (() => {
  const [, folder, first] = /(.*\/)([^/?]*)/.exec(document.currentScript.src)
  const written = new Map()
  const made = new Map()
  const coming = new Map()
  /** Asked for in vain. */
  const missed = new Set()

  /** Runs a part once, when all that it needs has come. */
  function run(name) {
    if (!made.has(name)) {
      const exports = {}
      made.set(name, exports)
      try {
        written.get(name).write(exports, path => run(path.slice('./'.length)))
      } catch (error) {
        made.delete(name)
        throw error
      }
    }
    return made.get(name)
  }

  /** A script that can't be had is asked for anew the next time. */
  function fetchPart(name) {
    if (!coming.has(name)) {
      // A cache on the way may keep a wrong answer for long.
      const arrival = askFor(name).catch(() => askFor(name, `?${Date.now()}`))
      coming.set(name, arrival)
      arrival.catch(() => {
        coming.delete(name)
        // The reader tries again. When the server has another build by now, only a new start can help.
        if (missed.has(name)) startAnewIfOutdated()
        missed.add(name)
      })
    }
    return coming.get(name)
  }

  function askFor(name, pastCaches = '') {
    return new Promise((resolve, reject) => {
      // The page itself names those of the start. When it is complete, one that is missing has failed.
      const isOnItsWay = script => script.src === folder + name && document.readyState !== 'complete'
      const script = [...document.scripts].find(isOnItsWay) ?? document.createElement('script')
      const end = () => {
        if (written.has(name)) return resolve()
        script.remove()
        reject(new Error(`A part of the app can't be loaded: ${name}`))
      }
      script.addEventListener('load', end)
      script.addEventListener('error', end)
      // One of the page's own may have failed before anybody asked for it.
      if (script.src) addEventListener('load', end, { once: true })
      else document.head.append(Object.assign(script, { src: folder + name + pastCaches }))
    })
  }

  async function startAnewIfOutdated() {
    const answer = await fetch('/', { cache: 'no-cache' }).catch(() => undefined)
    if (answer?.ok && !(await answer.text()).includes(first)) location.reload()
  }

  async function bring(name, asked = new Set()) {
    if (asked.has(name)) return
    asked.add(name)
    if (!written.has(name)) await fetchPart(name)
    await Promise.all(written.get(name).needs.map(need => bring(need, asked)))
  }

  return {
    add: (name, needs, write) => written.set(name, { needs, write }),
    load: name => bring(name).then(() => run(name)),
  }
})()
