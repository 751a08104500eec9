/**
 * The app's palette. The numbers behind "grey" rise with its darkness, those behind "transparent" with its
 * transparency; "md_" are the colours of Material Design.
 */
export const colors = {
  white: '#ffffff',
  black: '#000000',
  red: '#ff0000',

  transparent: 'transparent',
  transparent200: 'rgba(0, 0, 0, 0.7)',
  transparent600: 'rgba(0, 0, 0, 0.4)',
  transparent1200: 'rgba(0, 0, 0, 0.15)',
  white_transparent_0: 'rgba(255, 255, 255, 0)',
  white_transparent_40: 'rgba(255, 255, 255, 0.4)',
  white_transparent_135: 'rgba(255, 255, 255, 0.87)',

  /** For lines and the ground of buttons, on white and on black. */
  grey: 'rgba(128, 128, 128, 0.3)',
  grey50: '#fafafa',
  grey200: '#eeeeee',
  grey300: '#e0e0e0',
  /** Legible on white and on black. */
  grey400: '#808080',
  grey900: '#424242',
  grey1000: '#333333',
  grey1010: '#212121',
  grey1200: '#141414',

  background: '#ffffff',
  title: '#1b1b1b',
  summary: '#454545',
  details: '#6b6b6b',
  barColor: '#1976d2',
  hintBackgroundColor: '#fff3c4',
  modalBackground: 'rgba(0, 0, 0, 0.5)',
  articleContainerBorderColor: '#d6d6d6',
  articleHighlight: 'rgba(255, 0, 0, 0.25)',
  keyboardHighlight: '#ffe082',
  /** Under white texts on pictures. */
  textShadow: 'rgba(0, 0, 0, 0.75)',

  md_white_1000: '#ffffff',
  md_black_1000: '#000000',
  md_grey_400: '#bdbdbd',
  md_grey_500: '#9e9e9e',
  md_grey_600: '#757575',
  md_grey_700: '#616161',
  md_grey_800: '#424242',
  // These two and the blue of that strength are darker than usual: texts in them, or on them, must be legible.
  md_red_400: '#d93c38',
  md_red_600: '#d32f2f',
  md_red_700: '#d32f2f',
  md_red_800: '#c62828',
  md_red_900: '#b71c1c',
  md_orange_600: '#fb8c00',
  md_orange_800: '#ef6c00',
  md_yellow_700: '#fbc02d',
  md_light_green_A700: '#64dd17',
  md_light_blue_300: '#4fc3f7',
  md_blue_600: '#1976d2',
  md_blue_700: '#1976d2',
  md_blue_800: '#1565c0',
  md_purple_800: '#6a1b9a',
} as const
