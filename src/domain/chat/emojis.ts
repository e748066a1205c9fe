import { mallConfig } from '@/settings'
import { escapeHtml } from '@/utils/text'
import { num } from '@/utils/values'

const titles = [
  ...['羊驼', '神马', '浮云', '给力', '围观', '威武', '熊猫', '兔子', '奥特曼', '囧', '互粉', '礼物'],
  ...['微笑', '嘻嘻', '哈哈', '可爱', '可怜', '抠鼻', '吃惊', '害羞', '调皮', '闭嘴', '鄙视', '爱你'],
  ...['流泪', '偷笑', '亲亲', '生病', '太开心', '白眼', '右哼哼', '左哼哼', '嘘', '衰', '委屈', '呕吐'],
  ...['打哈欠', '抱抱', '怒', '问号', '馋', '拜拜', '思考', '汗', '打呼', '睡', '钱', '失望'],
  ...['酷', '好色', '生气', '鼓掌', '晕', '悲伤', '抓狂', '黑线', '阴险', '怒骂', '心', '伤心'],
]

/** The emoji for chats with shops. In the input field, an emoji is written as its title in brackets. */
export const emojis = titles.map((title, index) => ({
  title,
  src: `${mallConfig.imgUrl}/emo_${String(index + 1).padStart(2, '0')}.gif`,
}))

/** Turns what a member has typed into the HTML that shops get, with emoji as pictures. */
export const toMarkup = (text: string): string =>
  escapeHtml(text).replace(/\[.*?\]/g, typed => {
    const found = emojis.find(({ title }) => title === typed.replace(/[[\]]/g, ''))
    return found ? `<img src="${found.src}" alt="img">` : typed
  })

/** Gives each emoji in a message's HTML its title as alternative text, for screen readers. */
export const nameEmojis = (markup?: string): string | undefined =>
  markup?.replace(/(emo_(\d\d)\.gif") alt="img"/g, (image, file, place) => {
    const title = titles[num(place) - 1]
    return title ? `${file} alt="${title}"` : image
  })
