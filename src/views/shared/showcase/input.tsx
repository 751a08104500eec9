/*
 * Keeps the last searched keyword and turns it into the message of the empty list. No articles are
 * searched, so any keyword ends in a message that nothing was found.
 */
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Css } from '../css/Css'
import { EmptyComponent } from '../input/EmptyComponent'
import { SearchInput } from '../input/SearchInput'

/** A search field, and the empty list that it leads to. */
export function InputShowcase() {
  // Before a search the message is the invitation to write. After a search for tax it reads "No
  // article found with tax", and onAdvancePress goes back to the invitation.
  const [keyword, setKeyword] = useState('')
  const color = Css.getDefaultForegroundColor()
  return (
    <View style={styles.page}>
      <SearchInput
        onSearch={setKeyword}
        onAdvancePress={() => setKeyword('')}
        mainColor="#c62828"
        textColor={color}
        textBackgroundColor={Css.getDefaultBackgroundColor()}
        borderRadius={8}
      />
      <EmptyComponent
        message={keyword ? `No article found with ${keyword}` : 'Write a text to search'}
        enableIcon
        color={color}
      />
    </View>
  )
}

const styles = StyleSheet.create({ page: { height: 262, paddingTop: 12 } })
