/*
 * Adds a required name and an optional address to a position.
 */
import type { Position } from './location'

export interface Place extends Position {
  name: string
  address?: string
}
