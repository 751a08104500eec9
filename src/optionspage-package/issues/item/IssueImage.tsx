/** The front page of an issue: one small picture, or its pictures with the text over them. */
import { type StyleProp, StyleSheet, View } from 'react-native'
import { Css } from '../../../views/shared/css/Css'
import { getGraphUrl, getLowUrl, getTextUrl } from '../../api/pictures'
import type { Issue } from '../../editions/Issue'
import { VmImageIcon } from '../../icons/VmImageIcon'
import { commonStyles } from '../../style/commonStyles'

type IssueImageProps = {
  item?: Issue
  /** Of each layer. */
  style?: StyleProp<object>
  graphStyle?: StyleProp<object>
  textStyle?: StyleProp<object>
  showHighRes?: boolean
}

export function IssueImage({ item, style, graphStyle, textStyle, showHighRes = false }: IssueImageProps) {
  if (!item) return null
  const layers = showHighRes
    ? [
        { name: 'graph', uri: getGraphUrl(item), own: graphStyle },
        { name: 'text', uri: getTextUrl(item), own: textStyle },
      ]
    : [{ name: 'low', uri: getLowUrl(item), own: undefined }]
  return (
    <Css classes={['opt-issue-image-container']}>
      {/* Browsers go on showing a picture until the next one has come: here it would be that of another day. */}
      <View key={`${item.getIssue()} ${item.getEdition()}`} style={commonStyles.container}>
        {layers.map(({ name, uri, own }) => (
          <Css key={name} classes={['opt-issue-image', `opt-issue-image-${name}`]}>
            <VmImageIcon source={{ uri }} style={[styles.layer, style, own]} resizeMode="contain" />
          </Css>
        ))}
      </View>
    </Css>
  )
}

const styles = StyleSheet.create({ layer: StyleSheet.absoluteFill })
