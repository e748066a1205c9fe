import presetWind3 from '@unocss/preset-wind3'
import { defineConfig } from '@unocss/vite'

const tones = {
  soft: 'var(--text-soft)',
  faint: 'var(--text-faint)',
  good: 'var(--text-good)',
  primary: 'var(--primary-color)',
  // Below small white texts.
  deep: 'var(--primary-text)',
  alert: 'var(--error-text)',
  tint: 'var(--primary2-color)',
  error: 'var(--error-color)',
  line: 'var(--line)',
  fill: 'var(--fill)',
  page: 'var(--primary-bg-color)',
  star: '#b65e00',
  staff: '#96560f',
}

export default defineConfig({
  presets: [presetWind3({ preflight: 'on-demand' })],
  content: { filesystem: ['src/**/*.vue'] },
  theme: {
    colors: tones,
    // On white the colours of the theme are too light for text.
    textColor: {
      ...tones,
      ink: 'var(--text)',
      primary: 'var(--primary-text)',
      error: 'var(--error-text)',
      // For what is drawn and not read.
      brand: 'var(--primary-color)',
    },
    borderRadius: { card: 'var(--card-radius)' },
    // From the title bar down to the bottom of the screen.
    minHeight: { page: 'calc(var(--screen) - var(--page-top))', screen: 'var(--screen)' },
    height: { screen: 'var(--screen)' },
    boxShadow: { card: '0 12rpx 40rpx rgb(31 35 41 / 8%)' },
  },
  rules: [
    ['scrollbar-none', { 'scrollbar-width': 'none' }],
    // One line of text. It also fits if the phone enlarges texts, except in browsers before 2023, which don't know `lh`.
    [
      /^h-line-(.+)$/,
      ([, height = '']) => [
        ['height', height.replace(/^\d+$/, '$&rpx')],
        ['height', '1lh'],
      ],
    ],
    // White above the ground, in place of `color-mix`, which phones know only since 2023.
    [/^pale-(\d+)$/, ([, share]) => ({ 'background-image': `linear-gradient(rgb(255 255 255 / ${share}%) 0 0)` })],
    // Heard, but not seen.
    ['sr-only', { position: 'absolute', 'clip-path': 'inset(50%)' }],
  ],
  shortcuts: {
    cut: 'truncate',
    round: 'rounded-full',
    // The button that opens a card covers all of it. The card is `relative z-0`, other buttons in it are `relative z-2`.
    // Pressed, it pales the card: fading by itself, it would sink below what stands in there.
    cover: `block min-w-0 max-w-full text-left after:absolute after:inset-0 after:z-1 after:content-empty
      active:opacity-100! active:after:bg-white/35
      focus-visible:outline-none focus-visible:after:[outline:2px_solid_var(--primary-color)]
      focus-visible:after:[outline-offset:-2px]`,
  },
  /** A bare number is a length in rpx. */
  postprocess: ({ entries }) => {
    for (const entry of entries) entry[1] = toRpx(entry[1], entry[0] === 'font-size')
  },
})

function toRpx(value: string | number | undefined, isText: boolean) {
  const length = 'calc(var(--rpx) * $1)'
  return typeof value === 'string'
    ? value
        .replace(/(-?[\d.]+)rem\b/g, (_, number) => `${number * 4}rpx`)
        // Text shrinks with the phone only as long as it can be read.
        .replace(/(-?[\d.]+)rpx\b/g, isText ? `max(11px, ${length})` : length)
    : value
}
