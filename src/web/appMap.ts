/*
 * Mounts the map after wrapping the console, so output from mounting reaches the host.
 */
import { mount } from './mount'
import AppMap from './AppMap.vue'
import { relayConsole } from './bridge'

relayConsole()
Object.assign(window, { app: mount(AppMap) })
