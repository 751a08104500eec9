/*
 * Renders a day page at the size of a phone with an issue that has only a date and a label, and
 * looks for that label on the screen.
 */
import { View } from 'react-native'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { Edition } from '../../editions/Edition'
import { Issue } from '../../editions/Issue'
import { configure } from '../../testNewsstand'
import { EditionDayPage } from './EditionDayPage'

test('an issue without a picture says in full of which day it is', async () => {
  configure()
  const issue = new Issue()
  issue.setIssue('20240305')
  issue.setDateLabel('Tue 5 Mar')
  await render(
    <View style={{ width: 412, height: 800 }}>
      <EditionDayPage edition={new Edition()} mainIssue={issue} aspectRatio={0.8} />
    </View>,
  )
  // Being in the document isn't enough: a title that is cut off at an edge falls below 95 percent.
  await expect.element(page.getByText('Tue 5 Mar')).toBeInViewport({ ratio: 0.95 })
})
