/** The libraries that web documents bring along, as Base64 texts. The last two need the first. */
import jQuery from 'jquery/dist/jquery.min.js?url&inline'
import columnizer from 'jquery-columnizer/src/jquery.columnizer.js?url&inline'
import lettering from 'lettering.js/index.js?url&inline'

const contentOf = (dataAddress: string) => dataAddress.slice(dataAddress.indexOf(',') + 1)

export const jQueryBase64 = contentOf(jQuery)
export const columnizerBase64 = contentOf(columnizer)
export const letteringBase64 = contentOf(lettering)
