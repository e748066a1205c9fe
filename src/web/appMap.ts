import AppMap from './AppMap.vue'
import { relayConsole } from './bridge'
import { mount } from './mount'

relayConsole()
Object.assign(window, { app: mount(AppMap) })
