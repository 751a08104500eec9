/**
 * The built app consists of plain scripts: browsers keep those in compiled form from one start to the next, but not
 * modules. What a start needs comes along with the page; what is imported later in parts of its own (`tools/parts.js`).
 */
import { readFileSync } from 'node:fs'
import type { Plugin, Rolldown } from 'vite'

const PARTS = readFileSync(new URL('./parts.js', import.meta.url), 'utf8')

/**
 * Browsers keep compiled what a script has run by its end. Most of these is called later, and would be compiled anew at each
 * start, while the reader waits.
 */
const COMPILED_WHOLE = '//# allFunctionsCalledOnLoad'

/** How the bundler writes the import of a part at run time. */
const LATE_IMPORT = /Promise\.resolve\(\)\.then\(\(\)\s*=>\s*require\((["'`])\.\/([^"'`]+)\1\)\)/g

/** A package tries whether another one is there. */
const OUTSIDE_IMPORT = /\brequire\((["'`])(?!\.\/)([^"'`]+)\1\)/

export const classicScripts: Plugin = {
  name: 'classic-scripts',
  apply: 'build',
  config: () => ({
    build: {
      modulePreload: false,
      rolldownOptions: {
        transform: { define: { 'import.meta.url': 'document.baseURI', 'import.meta.resolve': 'undefined' } },
        output: { format: 'cjs' },
      },
    },
  }),
  generateBundle: {
    order: 'post',
    handler(_options, bundle) {
      for (const output of Object.values(bundle))
        if (output.type === 'chunk') output.code = `${COMPILED_WHOLE}\n${partOf(output, bundle)}`
    },
  },
  transformIndexHtml: {
    order: 'post',
    /** The start needs the app's own code, too: it comes along with the first script, and waits to be called. */
    handler: (html, { chunk, bundle = {} }) =>
      html.replace(/<script type="module" crossorigin src="[^"]*"><\/script>/, () =>
        partsOfStart(chunk, bundle)
          .map(name => `<script defer src="/${name}"></script>`)
          .join('\n    '),
      ),
  },
}

/** The first script, then what it asks for, each after the parts that it needs. */
function partsOfStart(first: Rolldown.OutputChunk | undefined, bundle: Rolldown.OutputBundle): string[] {
  if (!first) return []
  const seen = new Set([first.fileName])
  const withNeeds = (name: string): string[] => {
    const part = bundle[name]
    if (seen.has(name) || part?.type !== 'chunk') return []
    seen.add(name)
    return [...part.imports.flatMap(withNeeds), name]
  }
  return [first.fileName, ...[...first.imports, ...first.dynamicImports].flatMap(withNeeds)]
}

function partOf(chunk: Rolldown.OutputChunk, bundle: Rolldown.OutputBundle): string {
  const { code, fileName, imports, dynamicImports, isEntry } = chunk
  const name = (path: string) => path.slice(path.lastIndexOf('/') + 1)
  const late = new Set<string>()
  const script = code.replace(LATE_IMPORT, (_, _quote, part) => {
    late.add(part)
    return `appParts.load("${part}")`
  })
  const missing = dynamicImports.map(name).filter(part => !late.has(part))
  if (missing.length > 0)
    throw new Error(`${fileName} imports ${missing} in a way that this plugin does not know`)
  const outside = OUTSIDE_IMPORT.exec(script)?.[2]
  // Packages bear an error there, but the browser reads the whole part again at each start, to tell the error's place.
  if (outside)
    throw new Error(`${fileName} asks for ${outside}: give it an empty module (tools/appResolution.ts)`)
  const needs = JSON.stringify(imports.filter(path => path in bundle).map(name))
  const part = `appParts.add("${name(fileName)}", ${needs}, (function (exports, require) {${script}\n}));\n`
  return isEntry ? `${PARTS}${part}appParts.load("${name(fileName)}");\n` : part
}
