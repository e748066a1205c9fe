import { readFile } from 'node:fs/promises'
import { link } from '../control'
import { type Call, type Content, folder, json } from '../kit'
import { keep, nameFor } from './uploads'

interface Message {
  /** Written by the staff at the desk, not by the member. */
  own: boolean
  text?: string
  picture?: string
  time: string
  isRead: boolean
}

/** A conversation between a member and the staff. */
interface Talk {
  id: string
  title: string
  messages: Message[]
  read: () => void
  answer: (message: Pick<Message, 'text' | 'picture'>) => void
}

/** The services whose talks can be answered at the desk. Each one is a function that lists its talks. */
export const desks: (() => Talk[])[] = []

const talks = () => desks.flatMap(list => list())

async function answer({ talk, text, picture }: Call['data']) {
  const isPicture = picture instanceof File
  if (!isPicture && !text) return
  const message = isPicture ? { picture: await keep(nameFor('desk', 'jpg'), picture) } : { text }
  talks()
    .find(({ id }) => id === talk)
    ?.answer(message)
}

const services: Record<string, (data: Call['data']) => unknown> = {
  '/talks': ({ read }) => {
    talks()
      .find(({ id }) => id === read)
      ?.read()
    return talks()
  },
  '/answer': answer,
}

const page = async (): Promise<Content> => ({
  type: 'text/html; charset=utf-8',
  body: await readFile(new URL('../desk.html', import.meta.url)),
})

folder('/sandbox/desk', async (name, { data, origin }) =>
  name ? services[name] && json(await services[name](data), origin) : page(),
)

link('Chat', 'Answer the members at the desk', '/sandbox/desk')
