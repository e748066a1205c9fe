import DriversMiniMap from './DriversMiniMap.vue'
import { mount } from './mount'

mount(DriversMiniMap)
