import { defineAsyncComponent } from 'vue'
import MapFailure from './MapFailure.vue'

/** A map. Its package is large and comes when the first one shows. */
export const MapView = /* @__PURE__ */ defineAsyncComponent({
  loader: () => import('./MapView.vue'),
  errorComponent: MapFailure,
})
