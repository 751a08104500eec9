/** A search field that tells each change of its text at once. */
import { useState } from 'react'
import {
  Keyboard,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native'
import { strings } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { VelmoraButton } from '../../../views/shared/buttons/VelmoraButton'
import { Css } from '../../../views/shared/css/Css'
import { IcCloseCircle } from '../../icons/icons'
import { CssHelper } from '../../style/CssHelper'

/**
 * The text itself isn't among the props: a parent hears of changes but can't set the text, and
 * empties the field only by mounting it anew.
 */
type SearchInputProps = {
  placeholder?: string
  onChangeText: (text: string) => void
  style?: StyleProp<ViewStyle>
  /** Unless the paper's styles have one. */
  textColor?: string
}

export function SearchInput({
  placeholder = 'Search',
  onChangeText,
  style,
  textColor = colors.black,
}: SearchInputProps) {
  const [keyword, setKeyword] = useState('')
  // A colour from the paper's class comes before textColor. It is worked out here because the
  // placeholder and the cross need it too, and they don't take it from the field's style.
  const own = CssHelper.getStyleObjByCssClasses(['opt-search-input'])
  const color = String(own.color || textColor)
  // Typing and the reset button both go through here. Emptying the keyword alone would clear the
  // field but leave the parent searching for the old text.
  const change = (text: string) => {
    onChangeText(text)
    setKeyword(text)
  }
  // The reset button is there as soon as the field holds anything, even a blank. Submitting merely
  // hides the keyboard, since the parent has had the text already.
  return (
    <Css classes={['opt-search-container']}>
      <View accessibilityRole="search" style={[styles.row, style]}>
        <TextInput
          value={keyword}
          onChangeText={change}
          placeholder={placeholder}
          placeholderTextColor={color}
          aria-label={placeholder}
          returnKeyType="search"
          autoCorrect={false}
          underlineColorAndroid="transparent"
          onSubmitEditing={Keyboard.dismiss}
          style={[styles.input, { color }, own as TextStyle]}
        />
        {keyword !== '' && (
          <VelmoraButton aria-label={strings('btn_reset')} onPress={() => change('')} style={styles.clear}>
            <IcCloseCircle fill={color} />
          </VelmoraButton>
        )}
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', height: 40 },
  input: { flex: 1, height: '100%', paddingVertical: 5, paddingHorizontal: 10, fontSize: 13 },
  clear: { margin: 5 },
})
