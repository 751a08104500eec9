/*
 * Runs the grid in a browser, because its growth depends on heights measured there.
 */
import { Text, View } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { AsymmetricGrid } from './AsymmetricGrid'

test('items without a height don’t end the list', async () => {
  // The blanks add no height, so the grid has to measure again after its own updates to reach the
  // last place.
  const items = ['Harbour', ...Array(20).fill(''), 'Bridge']
  await render(
    <View style={{ height: 400 }}>
      <AsymmetricGrid
        data={items}
        numColumns={1}
        initialNumToRender={1}
        renderItem={({ item }) => <View>{item ? <Text style={{ height: 300 }}>{item}</Text> : null}</View>}
      />
    </View>,
  )
  await expect.element(page.getByText('Bridge')).toBeInTheDocument()
})
