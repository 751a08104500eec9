/** The script of articles that can stand in columns. */
import { COLUMN_WIDTH } from '../../../../shared/webview/articleScripts'
import columns from './columns.js?raw'

export const columnizerBaseColumnWidth = COLUMN_WIDTH

/** Defines `setColumnizer` and `switchColumns`. */
export const columnizerScript = `const BASE_COLUMN_WIDTH = ${columnizerBaseColumnWidth};\n${columns.replace(/^export /gm, '')}`
