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

/** Who has won, with the identity card as photos. */
export function useRealName() {
  const person = ref<Person>({ name: '', front: [], opposite: [] })
  /** Where the photos lie that are up already. */
  const links = new Map<File, string>()

  async function linkOf({ file }: ChosenImage): Promise<string> {
    if (!links.has(file)) links.set(file, (await upload([{ file }], { folder: 'luckdraw' }))[0]!.fileLink)
    return links.get(file)!
  }

  /** As the back end wants it; `false` while something is missing or a photo doesn't get there. */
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
