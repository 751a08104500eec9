/** The newsstand's body, once all is loaded. */
import { useMemo, useState } from 'react'
import { View } from 'react-native'
import { Css } from '../../views/shared/css/Css'
import type { IssueCallbacks, NewsstandData, ScreenProps } from '../container/ContainerProps'
import type { Edition } from '../editions/Edition'
import { LiveConfig } from '../settings/LiveConfig'
import { SelectedEditionsContext } from '../settings/SelectedEditionsContext'
import { DrawerNavigator } from './DrawerNavigator'

/**
 * Of `data` only the routes and the first route are used; all other props go on to the navigator.
 */
export type ContentProps = ScreenProps & { data: NewsstandData; issueCallbacks: IssueCallbacks }

export function Content({ data, ...props }: ContentProps) {
  // Starts from the saved selection, as a copy.
  const [editions, setEditions] = useState(() => [...LiveConfig.getSettings().selectedEditions])
  // A new object on every render would draw all readers of the context again, so it changes only
  // with the editions.
  const selection = useMemo(
    () => ({
      editions,
      // The settings come first and the state follows what they return. Spreading it makes a new
      // array, without which React could take the selection for unchanged.
      setEdition: (edition: Edition) =>
        setEditions([...LiveConfig.getSettings().addEditionToSelected(edition.getName())]),
    }),
    [editions],
  )
  return (
    <SelectedEditionsContext value={selection}>
      <Css classes={['opt-container']}>
        <View style={{ width: '100%', height: '100%' }}>
          <DrawerNavigator {...props} routes={data.drawerRoutes} initialRoute={data.initialRoute} />
        </View>
      </Css>
    </SelectedEditionsContext>
  )
}
