/** The script that sets an article in columns, ready for a document that has jQuery and its Columnizer. */
import { COLUMN_WIDTH } from '../../../../shared/webview/articleScripts'
import columnBreaks from './columnBreaks.js?raw'
import columns from './columns.js?raw'

export const columnizerBaseColumnWidth = COLUMN_WIDTH

/** Both files as one script, without what joins them as modules. */
const functions = [columnBreaks, columns].join('\n').replace(/^export |^import .*/gm, '')

/** Defines `setColumnizer`, which takes the part of the story to scroll to, and how its parts are merged. */
export const columnizerScript = `const BASE_COLUMN_WIDTH = ${columnizerBaseColumnWidth};\n${functions}`
