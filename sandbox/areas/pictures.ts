import { folder, svg } from '../kit'
import { banner } from '../pictures/banners'
import { emoji } from '../pictures/emojis'
import { goods } from '../pictures/goods'
import { icon } from '../pictures/icons'
import { area } from '../pictures/serviceAreas'
import { licence, people } from '../pictures/people'
import { room } from '../pictures/rooms'
import { offer, origin, praise, snapshot, story } from '../pictures/shopWindow'
import { shop, store } from '../pictures/stores'

/** Drawings in the place of photos. The same name always gives the same one. */
const kinds: Record<string, (name: string) => string> = {
  area,
  banner,
  goods,
  licence,
  offer,
  origin,
  people,
  praise,
  room,
  shop,
  snapshot,
  store,
  story,
}

/** Besides the ending, this removes the width that pictures in the mall's descriptions have, as in `-750px.svg`. */
const withoutEnding = (name: string) => name.replace(/(-\d+px)?\.\w+$/, '')
const named = (name: string) => svg(icon(withoutEnding(name)))

folder('/html/staticXcs/', named)
folder('/image/mobile/', async name => {
  const found = await emoji(withoutEnding(name))
  return found ? svg(found) : named(name)
})

folder('/pictures/', path => {
  const [kind = ''] = path.split('/')
  return svg((kinds[kind] ?? goods)(withoutEnding(path.slice(kind.length + 1))))
})
