/*
 * Serves pages under /host/ that hold a map page in a frame and do for it what an app around it
 * would do. A message from the frame names a request in getType; the page prints it, finds the
 * handler of that name, posts to the back end's path and passes the records to a function on the
 * frame's window. The buttons call such functions directly, without waiting for a message. The map
 * must therefore define these functions globally; a missing one is skipped by the optional call.
 * Messages from another window, or without a getType, are ignored.
 */
import { getBrandListApi, getBrandStorePageApi, getServiceAreaBaseInfoApi } from '@/api/lzApi'
import { defaultPlace } from '@/settings'
import { link } from '../control'
import { folder } from '../kit'

/**
 * Written into the page as JSON for the map's configuration, which is why the fields are called
 * longitude and latitude. The requests for areas and brands take the same two values as lng and
 * lat, so a change here moves both the map and the search.
 */
const start = { longitude: defaultPlace.lng, latitude: defaultPlace.lat, name: defaultPlace.city }
/**
 * Sent as navigationObject, and only by the canRoute button. Its coordinates sit in a nested
 * location with lng and lat, unlike those of the start.
 */
const destination = { name: '哈密', location: { lng: 93.5148, lat: 42.8185 } }

/** Plays another shell around the maps: it answers their requests from the back ends, and shows each request. */
folder('/host/', name => ({
  type: 'text/html; charset=utf-8',
  body: `<!doctype html>
<html lang="zh">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${name.replace(/\W/g, '')}</title>
<style>
  body { margin: 0; display: grid; grid-template-rows: 1fr auto 110px; height: 100vh; font: 13px/1.5 system-ui, sans-serif }
  iframe { width: 100%; height: 100%; border: 0 } nav { display: flex; gap: 8px; padding: 8px; overflow: auto }
  pre { margin: 0; padding: 8px; overflow: auto; background: #f1f1f3 }
</style>
<iframe title="地图" src="/static/html/${name.replace(/\W/g, '')}.html"></iframe>
<nav>
  <button data-call='setMapType {"mapType":"mapIndex"}'>mapIndex</button>
  <button data-call='setMapType {"mapType":"mapNavigation"}'>mapNavigation</button>
  <button data-call='setMapType {"mapType":"mapRouteLine"}'>mapRouteLine</button>
  <button data-call='setSidebarType {"sidebarType":8}'>淋浴间</button>
  <button data-route>canRoute</button>
</nav>
<pre></pre>
<script>
  const frame = document.querySelector('iframe')
  const call = (name, argument) => frame.contentWindow[name]?.(argument, '*')
  const ask = async (path, body) => {
    const answer = await fetch(path, { method: 'POST', headers: { 'content-type': 'application/json' }, body: JSON.stringify(body) })
    const { data } = await answer.json()
    return data?.records ?? data ?? []
  }
  const around = { lng: ${start.longitude}, lat: ${start.latitude}, page: 1, limit: 999, isLabel: 1 }
  const sendAreas = async type => call('setServiceAreaList', await ask('${getServiceAreaBaseInfoApi.path}', { type, ...around }))
  const configure = more => call('setPageConfiguration', { canRoute: false, location: ${JSON.stringify(start)}, ...more })
  const answers = {
    async getAppMapConfig() {
      configure()
      await sendAreas('')
    },
    getServiceAreaBaseInfoApi: () => sendAreas(''),
    getBrandListApi: async () => call('setBrandList', await ask('${getBrandListApi.path}', { name: '' })),
    getBrandRecordApi: async ({ brandId }) => call('setBrandRecord', await ask('${getBrandStorePageApi.path}', { brandId, ...around, limit: 100 })),
    goToNavigation: () => call('setMapType', { mapType: 'mapNavigation' }),
    goBack: () => call('setMapType', { mapType: 'mapIndex' }),
  }
  addEventListener('message', ({ source, data }) => {
    if (source !== frame.contentWindow || !data.data?.getType) return
    const { getType, ...fields } = data.data
    document.querySelector('pre').prepend(getType + ' ' + JSON.stringify(fields).slice(0, 300) + '\\n')
    answers[getType]?.(fields)
  })
  onclick = async ({ target: { dataset } }) => {
    if (dataset.call) {
      const [, name, argument] = dataset.call.match(/(\\w+) (.*)/)
      call(name, JSON.parse(argument))
    }
    if (dataset.route === undefined) return
    call('setMapType', { mapType: 'mapRouteLine' })
    configure({ canRoute: true, navigationObject: ${JSON.stringify(destination)} })
    await sendAreas('')
  }
</script>`,
}))

// The last part of the path picks the map: appMap frames /static/html/appMap.html. Characters
// other than letters, digits and underscores are dropped from it.
link('Maps', 'The map for other apps', '/host/appMap')
link('Maps', "The drivers' homes for other apps", '/host/driversMiniMap')
