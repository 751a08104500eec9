/*
 * Draws a `Ring` of fixed radius and line width; callers vary only size and colour.
 */
import { Ring } from '../../host/progress/Ring'
import { colors } from '../../lib/utils/colors'

/** Turns while something loads. */
export function CircleSnail({ size = 100, color = colors.grey300 }: { size?: number; color?: string }) {
  return <Ring size={size} color={color} radius={45} lineWidth={4} />
}
