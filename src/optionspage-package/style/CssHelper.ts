/** The app's styles by class names, as the newsstand asks for them. */
import { parseClassTable } from '../../lib/style/classTable'
import type { StyleState } from '../../lib/style/Look'
import { styleStore } from '../../lib/style/styleStore'
import { Css } from '../../views/shared/css/Css'

export const CssHelper = {
  flatten: Css.flatten,
  getStyleObjByCssClasses: Css.getStyleObjByCssClasses,
  get: styleStore.get,

  /** Takes a class table as the paper's server writes it. */
  set({ rnStyles, ...state }: Omit<StyleState, 'rnStyles'> & { rnStyles?: unknown }): void {
    styleStore.set({ ...state, rnStyles: parseClassTable(rnStyles) })
  },
}
