export { default as SearchBar } from './SearchBar.vue'
export { default as SearchEntry } from './SearchEntry.vue'
export { default as SearchHead } from './SearchHead.vue'
export { default as SearchHistory } from './SearchHistory.vue'
