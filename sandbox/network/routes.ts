import type { Position } from '@/types'
import { heading, kilometres, moved } from './geometry'
import { roads } from './roads'

const nodes: Position[] = []
const ways: Map<number, number>[] = []

const nodeOf = (() => {
  const known = new Map<string, number>()
  return (point: Position) => {
    const key = `${point.lat.toFixed(5)},${point.lng.toFixed(5)}`
    if (!known.has(key)) {
      known.set(key, nodes.push(point) - 1)
      ways.push(new Map())
    }
    return known.get(key)!
  }
})()

for (const { line } of roads) {
  line.slice(1).forEach((point, index) => {
    const [from, to, length] = [nodeOf(line[index]!), nodeOf(point), kilometres(line[index]!, point)]
    ways[from]!.set(to, length)
    ways[to]!.set(from, length)
  })
}

function nearestNode(position: Position): number {
  const distances = nodes.map(node => kilometres(node, position))
  return distances.indexOf(Math.min(...distances))
}

/** The shortest way from node to node; what lies on `avoided` counts as longer. */
function shortest(from: number, to: number, avoided: Set<number>): number[] {
  const reached = nodes.map((_, node) => (node === from ? 0 : Infinity))
  const before = new Map<number, number>()
  const open = new Set([from])
  while (open.size) {
    const node = [...open].reduce((best, other) => (reached[other]! < reached[best]! ? other : best))
    if (node === to) break
    open.delete(node)
    for (const [next, length] of ways[node]!) {
      const total = reached[node]! + length * (avoided.has(next) ? 1.7 : 1)
      if (total >= reached[next]!) continue
      reached[next] = total
      before.set(next, node)
      open.add(next)
    }
  }
  const path = [to]
  while (path[0] !== from && before.has(path[0]!)) path.unshift(before.get(path[0]!)!)
  return path
}

const lengthOf = (line: Position[]) =>
  line.slice(1).reduce((sum, point, index) => sum + kilometres(line[index]!, point), 0)

export interface Way {
  line: Position[]
  /** In kilometres, and how many of them one drives in an hour. */
  length: number
  speed: number
}

const ASIDE = 9000

/** The ordinary road beside a motorway: shorter, slower and without service areas. */
function ordinaryRoad({ line, length }: Way): Way {
  const bends = line.filter((_, index) => index && index % 8 === 0 && index < line.length - 4)
  const aside = bends.map((point, index) =>
    moved(point, ASIDE, heading(bends[index - 1] ?? line[0]!, point) + Math.PI / 2),
  )
  return { line: [line[0]!, ...aside, line.at(-1)!], length: length * 0.94, speed: 52 }
}

/** Leaves out the first point of a road if `from` lies beyond it: the route would lead back there first. */
const joined = ([first, ...rest]: Position[], from: Position) =>
  rest[0] && kilometres(from, rest[0]) < kilometres(first!, rest[0]) ? rest : [first!, ...rest]

/** The motorways to drive, the shortest one first, and then the ordinary road. */
export function routesBetween(from: Position, to: Position): Way[] {
  const [start, end] = [nearestNode(from), nearestNode(to)]
  const first = shortest(start, end, new Set())
  const other = shortest(start, end, new Set(first))
  const paths = other.some(node => !first.includes(node)) ? [first, other] : [first]
  const motorways = paths.map(path => {
    const road = joined(
      path.map(node => nodes[node]!),
      from,
    )
    const line = [from, ...joined(road.toReversed(), to).toReversed(), to]
    return { line, length: lengthOf(line), speed: 96 }
  })
  return [...motorways, ordinaryRoad(motorways[0]!)]
}
