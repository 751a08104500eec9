/*
 * Draws the grid in a browser, in a parent of fractional width, and compares cell positions.
 */
import { Text, View } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Grid } from './Grid'

// Rounded to 428, the width gives three cells of 136 and two gaps of 10, half a point too much.
test('a row is full on screens whose width is no whole number of points', async () => {
  await render(
    <View style={{ width: 427.5 }}>
      <Grid
        data={['Harbour', 'Kitchen', 'Sport']}
        baseItemSize={{ width: 136, height: 170 }}
        renderItem={name => <Text>{name}</Text>}
      />
    </View>,
  )
  const topOf = (name: string) => page.getByText(name).element().getBoundingClientRect().top
  await expect.element(page.getByText('Sport')).toBeVisible()
  expect(topOf('Sport')).toBe(topOf('Harbour'))
})
