/*
 * Draws an `IssueItem` with the prefix "flat", whose frame grows in its row and yields to the
 * caller's style.
 */
import { StyleSheet } from 'react-native'
import { IssueItem, type IssueItemProps } from './IssueItem'

/** An issue in a row. */
export function IssueFlatItem({ style, ...props }: IssueItemProps) {
  return <IssueItem {...props} cssPrefix="flat" style={[styles.frame, style]} />
}

const styles = StyleSheet.create({ frame: { flexGrow: 1, margin: 5 } })
