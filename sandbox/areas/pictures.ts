import { folder, svg } from '../kit'
import { icon } from '../pictures/icons'

const named = (name: string) => svg(icon(name.replace(/\.\w+$/, '')))

folder('/html/staticXcs/', named)
folder('/image/mobile/', named)
