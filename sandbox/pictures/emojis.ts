import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { emojis } from '@/domain/chat/emojis'
import { drawing } from './drawing'

/** The icon for each emoji of the chats, in the order of `emojis`. */
const signs = `
  llama horse-face cloud flexed-biceps eyes lion panda rabbit-face
  man-superhero confounded-face handshake wrapped-gift smiling-face grinning-face-with-smiling-eyes
  grinning-squinting-face smiling-face-with-hearts pleading-face face-with-raised-eyebrow astonished-face flushed-face
  winking-face-with-tongue zipper-mouth-face thumbs-down face-blowing-a-kiss crying-face face-with-hand-over-mouth
  kissing-face-with-closed-eyes face-with-thermometer beaming-face-with-smiling-eyes face-with-rolling-eyes
  smirking-face unamused-face shushing-face skull sad-but-relieved-face face-vomiting
  yawning-face hugging-face face-with-steam-from-nose red-question-mark drooling-face waving-hand
  thinking-face downcast-face-with-sweat sleeping-face sleepy-face money-mouth-face disappointed-face
  smiling-face-with-sunglasses smiling-face-with-heart-eyes angry-face clapping-hands face-with-spiral-eyes
  pensive-face face-screaming-in-fear expressionless-face smiling-face-with-horns face-with-symbols-on-mouth
  red-heart broken-heart`
  .trim()
  .split(/\s+/)

type Icons = Record<string, { body: string } | undefined>

/** Read only when a chat asks for an emoji, since the file is large. */
let icons: Promise<Icons> | undefined

async function load(): Promise<Icons> {
  const file = createRequire(import.meta.url).resolve('@iconify-json/fluent-emoji-flat/icons.json')
  return JSON.parse(await readFile(file, 'utf8')).icons
}

/** The emoji that a chat asks for under this name; nothing for other names. */
export async function emoji(name: string): Promise<string | undefined> {
  const index = emojis.findIndex(({ src }) => src.endsWith(`${name}.gif`))
  if (index < 0) return undefined
  const { body = '' } = (await (icons ??= load()))[signs[index]!] ?? {}
  return drawing(32, 32, body)
}
