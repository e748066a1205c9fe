import { createPinia, defineStore } from 'pinia'
import { Button } from 'vant'
import 'vant/es/button/style/index'
import { createApp, h } from 'vue'

// An almost empty page with the same packages as the app. The benchmark compares the app's start with it.
const useCounter = defineStore('counter', { state: () => ({ count: 0 }) })
const pinia = createPinia()
const counter = useCounter(pinia)

createApp({ render: () => h(Button, { onClick: () => counter.count++ }, () => `点击 ${counter.count}`) })
  .use(pinia)
  .mount('#app')
