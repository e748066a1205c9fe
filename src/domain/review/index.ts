export { default as Evaluate } from './Evaluate.vue'
export { default as ReviewForm } from './ReviewForm.vue'
export { default as ReviewRow } from './ReviewRow.vue'
export * from './tips'
