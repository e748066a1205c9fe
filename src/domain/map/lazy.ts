import { defineAsyncComponent } from 'vue'
import MapFailure from './MapFailure.vue'
import MapLoading from './MapLoading.vue'

/** A map. Its large package loads when the first map shows. */
export const MapView = /* @__PURE__ */ defineAsyncComponent({
  loader: () => import('./MapView.vue'),
  loadingComponent: MapLoading,
  delay: 0,
  errorComponent: MapFailure,
})
