import { defineAsyncComponent } from 'vue'
import MapFailure from './MapFailure.vue'
import MapLoading from './MapLoading.vue'

/** A map. Its package is large and comes when the first one shows. */
export const MapView = /* @__PURE__ */ defineAsyncComponent({
  loader: () => import('./MapView.vue'),
  loadingComponent: MapLoading,
  delay: 0,
  errorComponent: MapFailure,
})
