import { reactive, ref } from 'vue'
import { upload } from '@/domain/upload'
import { toast } from '@/platform/feedback'
import type { ChosenImage } from '@/platform/files'

export interface Person {
  name: string
  /** The two sides of the identity card. */
  front: ChosenImage[]
  opposite: ChosenImage[]
}

function refuse(reason: string): false {
  toast(reason)
  return false
}

/** The winner's name and the photos of their identity card. */
export function useRealName() {
  const person = ref<Person>({ name: '', front: [], opposite: [] })
  /** The addresses of the photos that have been uploaded already. */
  const links = new Map<File, string>()

  async function linkOf({ file }: ChosenImage): Promise<string> {
    if (!links.has(file)) links.set(file, (await upload([{ file }], { folder: 'luckdraw' }))[0]!.fileLink)
    return links.get(file)!
  }

  /** Uploads the photos and gives the JSON for the back end. If it can't, tells the member why and gives `false`. */
  async function identify(): Promise<string | false> {
    const { name, front, opposite } = person.value
    if (!name) return refuse('请输入真实姓名')
    if (!front.length || !opposite.length) return refuse('请上传身份证照')
    try {
      return JSON.stringify({ name, front: await linkOf(front[0]!), opposite: await linkOf(opposite[0]!) })
    } catch {
      return refuse('图片上传失败,请重新上传')
    }
  }

  return reactive({ person, identify })
}
