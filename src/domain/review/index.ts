export { default as Evaluate } from './Evaluate.vue'
export { default as ReviewForm } from './ReviewForm.vue'
export * from './tips'
