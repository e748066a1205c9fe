/*
 * Mounts its component in the default theme, with no console relay set up here.
 */
import { mount } from './mount'
import DriversMiniMap from './DriversMiniMap.vue'

mount(DriversMiniMap)
