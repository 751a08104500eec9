/*
 * Tells whether a text, or none, names one of the host's icon families, and narrows its type
 * accordingly.
 */
import { ICON_FAMILIES, type IconFamily } from '../../../host/icons/iconFamilies'

export function isIconFamily(family: string | undefined): family is IconFamily {
  return (ICON_FAMILIES as readonly (string | undefined)[]).includes(family)
}
