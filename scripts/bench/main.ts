import { createPinia, defineStore } from 'pinia'
import { Button } from 'vant'
import 'vant/es/button/style/index'
import { createApp, h } from 'vue'

// Next to nothing, made of what the app is made of: what the app's start is compared with.
const useCounter = defineStore('counter', { state: () => ({ count: 0 }) })
const pinia = createPinia()
const counter = useCounter(pinia)

createApp({ render: () => h(Button, { onClick: () => counter.count++ }, () => `点击 ${counter.count}`) })
  .use(pinia)
  .mount('#app')
