/** A line of the drawer for one route. Those beneath it fold open under it. */
import { StyleSheet, View } from 'react-native'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { Css } from '../../../views/shared/css/Css'
import { VmImageIcon } from '../../icons/VmImageIcon'
import type { Route } from '../../routes/Route'
import { LiveConfig } from '../../settings/LiveConfig'
import { VmText } from '../../style/VmText'
import { CollapseLine } from './CollapseLine'

type DrawerItemProps = {
  route: Route
  /** The name of the one whose screen is shown. */
  activeRoute?: string
  /**
   * Called with the route of the pressed line, which may be one deep below the top.
   */
  onPress: (route: Route) => void
  /** Shows the routes beneath it. */
  collapsable?: boolean
}

/**
 * The same for each line; the key that tells one line from another is added when the line is
 * drawn.
 */
const CSS = {
  classesContainer: ['opt-drawer-item-container'],
  classesIconContainer: ['opt-drawer-item-icon-container'],
  classesIcon: ['opt-drawer-item-icon'],
  classesChildrenContainer: ['opt-drawer-item-children'],
}

/**
 * Draws itself again for each child through CollapseLine, down to routes without children. The
 * children aren't given collapsable, so they can always unfold. They stand one level deeper than
 * their route: under level 0 they are indented by 1 × 10.
 */
export function DrawerItem({ route, activeRoute, onPress, collapsable = true }: DrawerItemProps) {
  // Compared by name, so routes that share a name light up together.
  const isActive = route.getRoute() === activeRoute
  return (
    <CollapseLine
      label={route.getText()}
      lineActive={isActive}
      lineCollapsed={route.isCollapsed()}
      lineLevel={route.getLevel() + 1}
      lineChildren={collapsable ? route.getRoutes() : []}
      css={{ ...CSS, key: route.getRoute() }}
      renderLineLeft={() => <DrawerItemLeft route={route} active={isActive} onPress={() => onPress(route)} />}
      renderLineChild={child => (
        <DrawerItem key={child.getRoute()} route={child} activeRoute={activeRoute} onPress={onPress} />
      )}
      onToggle={isCollapsed => (isCollapsed ? collapseRoute(route) : route.setCollapsed(false))}
    />
  )
}

/** With all that lies beneath it. */
export function collapseRoute(route?: Route): void {
  // The folded state lives in the route, so it outlasts this component. Folding reaches everything
  // beneath, whereas unfolding changes one route only: a branch opened again shows its
  // sub-branches closed. CollapseLine's redraw then makes the children read their new state.
  route?.setCollapsed(true)
  // Ends at routes without children. The index that forEach passes along is ignored.
  route?.getRoutes().forEach(collapseRoute)
}

type DrawerItemLeftProps = { route: Route; active: boolean; onPress: () => void }

/**
 * The part of the line that leads to the screen. The chevron is a separate button beside it, so
 * folding never navigates and navigating never folds.
 */
function DrawerItemLeft({ route, active, onPress }: DrawerItemLeftProps) {
  // Without an icon neither source nor size is passed, and VmImageIcon is left with its cssKey
  // wrapper as the only hint of which route it belongs to.
  const icon = route.getIcon()
  const cssKey = route.getRoute()
  // Must be chosen by the same rule as the chevron in CollapseLine, as both stand on the support
  // colour when the line is active.
  const color = active ? LiveConfig.getForegroundColor() : Css.getDefaultForegroundColor()
  return (
    <Css classes={['opt-drawer-item-touchable']} cssKey={cssKey}>
      <VelmoraButton style={styles.touchable} onPress={onPress} aria-current={active ? 'page' : undefined}>
        <Css classes={['opt-drawer-icon']} cssKey={cssKey}>
          <VmImageIcon
            source={icon ? { uri: icon } : undefined}
            imageStyle={icon ? styles.icon : undefined}
            resizeMode="contain"
          />
        </Css>
        <View style={styles.label}>
          <Css classes={['opt-drawer-item-text']} cssKey={cssKey}>
            <VmText numberOfLines={1} style={[styles.text, { color }]}>
              {route.getText()}
            </VmText>
          </Css>
        </View>
      </VelmoraButton>
    </Css>
  )
}

const styles = StyleSheet.create({
  touchable: { flex: 1, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 15, gap: 10 },
  icon: { width: 25, height: 25 },
  label: { flex: 1 },
  text: { fontSize: 20 },
})
