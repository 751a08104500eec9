/** A row of the settings: what it is about, what it is set to, and a button that changes it. */
import { type ComponentProps, type ReactNode, useEffect, useRef } from 'react'
import { AccessibilityInfo, View } from 'react-native'
import { Circle } from '../../shared/buttons/Circle'
import { getAccentColor } from '../../shared/css/accentColor'
import { Css } from '../../shared/css/Css'
import { FontText } from '../../shared/css/FontText'
import { ImageIconChooser, type ImageIconChooserProps } from '../../shared/icon/ImageIconChooser'
import { styles } from './SettingRowStyles'

type SettingProps = {
  label: string
  value?: string | number
  buttonText: string
  onPress: () => void
  /** Of the picture at the start of the row. */
  imageProps?: ImageIconChooserProps
  children?: ReactNode
}

/**
 * The button's spoken name joins its text and the row's label, such as "Change Font size", because
 * several rows may have buttons with the same text. `children` follow the button inside the same
 * row.
 */
export function Setting({ label, value = '', buttonText, onPress, imageProps, children }: SettingProps) {
  Css.use()
  // A ref, since nothing drawn depends on it and setting it needn't render the row again.
  const isPressed = useRef(false)
  useEffect(() => {
    // Silent until the first press, so that values which arrive while the screen loads aren't read
    // out. After it, each change is spoken, such as "Font size: 18"; an empty value or 0 is not.
    if (isPressed.current && value) AccessibilityInfo.announceForAccessibility(`${label}: ${value}`)
  }, [label, value])
  const press = () => {
    // Set before `onPress`, so that a change which follows at once is already announced.
    isPressed.current = true
    onPress()
  }
  return (
    <Css classes={['setting-line']}>
      <View style={[styles.row, { backgroundColor: Css.getDefaultBackgroundColor() }]}>
        <Css classes={['setting-icon-parent']}>
          <View style={{ justifyContent: 'center' }}>
            {imageProps && (
              <Css classes={['setting-icon']}>
                <ImageIconChooser {...imageProps} />
              </Css>
            )}
          </View>
        </Css>
        <Css classes={['setting-text-parent']}>
          <View style={styles.textParent}>
            <Text label={label} />
            <Value value={value} />
          </View>
        </Css>
        <Css classes={['setting-button-parent']}>
          <View style={styles.buttonParent}>
            <Css classes={['setting-button']}>
              <Circle.Button onPress={press} aria-label={`${buttonText} ${label}`}>
                <Css classes={['setting-button-text']}>
                  <Circle.Text>{buttonText}</Circle.Text>
                </Css>
              </Circle.Button>
            </Css>
          </View>
        </Css>
        {children}
      </View>
    </Css>
  )
}

type LineProps = ComponentProps<typeof FontText> & {
  /** Of the element that gives the text its classes. */
  cssProps?: Partial<Omit<ComponentProps<typeof Css>, 'children'>>
}

/**
 * `props` come after the default style, so a `style` given here replaces size and colour
 * altogether instead of adding to them. In the same way, `classes` in `cssProps` replace the
 * default class.
 */
export function Text({ label, cssProps, ...props }: LineProps & { label: string }) {
  Css.use()
  return (
    <Css classes={['setting-text-label']} {...cssProps}>
      <FontText style={[styles.title, { color: Css.getDefaultForegroundColor() }]} {...props}>
        {label}
      </FontText>
    </Css>
  )
}

/** Nothing for an empty value and for 0. */
export function Value({ value, cssProps, ...props }: LineProps & { value?: string | number }) {
  // Stays above the early return, so that it runs in every render, whether there is a value or
  // not.
  Css.use()
  if (!value) return null
  return (
    <Css classes={['setting-text-value']} {...cssProps}>
      <FontText
        numberOfLines={1}
        style={[styles.value, { color: Css.getDefaultForegroundColor() }]}
        {...props}
      >
        {value}
      </FontText>
    </Css>
  )
}

/** Never drawn: papers give all widgets of the settings their colour and corners with it. */
const BASE_STYLE = ['setting-base-style']

/**
 * Takes the text colour of the base style if the paper sets one. A missing or empty colour, or one
 * that isn't a text, falls back to the accent colour.
 */
export function getSupportColor(): string {
  const { color } = Css.getStyleObjByCssClasses(BASE_STYLE)
  if (typeof color === 'string' && color) return color
  return getAccentColor()
}
