/**
 * Makes console printers with a coloured label. The style must stay the second argument, because
 * `%c` in the first one takes it; further values follow unchanged.
 */
const print =
  (colour: string, output: (...parts: unknown[]) => void = console.info) =>
  (label: unknown, ...rest: unknown[]): void =>
    output(`%c${label}`, `font-size:20px;color:#fff;background-color:${colour};font-weight:bold;`, ...rest)

/** Prints to the console with a coloured label. */
export const logs = {
  info: print('#409eff'),
  success: print('#24d1b4'),
  warn: print('#ff6600'),
  warning: print('#ff6600'),
  error: print('red', console.error),
  very: print('black'),
}
