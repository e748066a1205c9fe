import { reactive, shallowReactive, shallowRef, type Component } from 'vue'
import { pageTable, type PageWindow, type Route } from './pages'
import type { Query } from './queries'

export interface Hooks {
  load: (query: Query) => void
  show: () => void
  ready: () => void
  hide: () => void
  /** Its work is done, and it closes once the member could read so. */
  done: () => void
  unload: () => void
  /** The refresh sign stays until the promise settles. */
  pullDownRefresh: () => unknown
  /** The end of the page shows, because the member has scrolled there or because the page ends so early. */
  reachBottom: (isScrolled: boolean) => void
  pageScroll: (top: number) => void
  /** True keeps the page open. */
  backPress: () => boolean | void
}
type HookName = keyof Hooks

/** What the page has been through; a part of it that comes later catches up. */
type Phase = 'new' | 'loaded' | 'ready' | 'closed'

/** The browser's history keeps the numbers of pages, so that they stay apart over all starts. */
let pages = Date.now()

export class Page {
  readonly id = ++pages
  readonly window: PageWindow
  readonly screen = shallowRef<Component>()
  readonly state = reactive({
    failed: false,
    visible: false,
    entering: false,
    covered: false,
    leaving: false,
    footers: 0,
  })
  phase: Phase = 'new'
  isRenewing = false
  scrollTop = 0
  /** The height of all that scrolls. */
  height = 1
  /** Tells the page that asked what came of it, which may have been left by then. */
  settle?: (answer?: unknown, isLate?: boolean) => unknown
  /** What another page has answered that this one had asked before a reload. */
  answer?: { route: Route; value: unknown }
  /** Runs `reachBottom` when the end of the page is in view. */
  checkBottom = (): void => {}
  /** What is open over it, as ways to close each; the latest comes last. */
  readonly layers = shallowReactive<(() => void)[]>([])
  private readonly hooks: { [Name in HookName]?: Set<Hooks[Name]> } = {}

  constructor(
    readonly route: Route,
    readonly query: Query,
  ) {
    this.window = reactive({ ...pageTable[route] })
  }

  on<Name extends HookName>(name: Name, hook: Hooks[Name]): () => void {
    const hooks = ((this.hooks[name] as Set<Hooks[Name]> | undefined) ??= new Set() as never)
    hooks.add(hook)
    return () => hooks.delete(hook)
  }

  /** Runs the hooks of a name; the failure of one doesn't keep the others from running. */
  run<Name extends HookName>(name: Name, ...args: Parameters<Hooks[Name]>): ReturnType<Hooks[Name]>[] {
    return [...(this.hooks[name] ?? [])].flatMap(hook => {
      try {
        return [(hook as (...args: unknown[]) => ReturnType<Hooks[Name]>)(...args)]
      } catch (error) {
        reportError(error)
        return []
      }
    })
  }

  /** Makes it ready for a screen, also for another one after a failure. */
  begin(): void {
    this.state.failed = false
    this.phase = 'new'
  }

  load(): void {
    if (this.state.failed) return
    this.phase = 'loaded'
    this.run('load', this.query)
    if (this.state.visible) this.run('show')
  }

  ready(): void {
    if (this.phase === 'closed' || this.state.failed) return
    this.phase = 'ready'
    this.run('ready')
  }

  show(): void {
    if (this.state.visible) return
    this.state.visible = true
    if (this.phase !== 'new') this.run('show')
  }

  hide(): void {
    if (!this.state.visible) return
    this.state.visible = false
    if (this.phase !== 'new') this.run('hide')
  }

  /** Runs what runs when it shows, but for what is the member's own to begin with. Out of view, it waits for that. */
  renew(): void {
    if (!this.state.visible) return
    this.isRenewing = true
    this.run('show')
    this.isRenewing = false
  }

  /** Ends its screen with all that it knows. */
  clear(): void {
    if (this.phase !== 'new') this.run('unload')
    this.screen.value = undefined
    this.scrollTop = 0
  }

  /** Gives up a screen that has thrown. */
  break(): void {
    if (!this.screen.value) return
    this.clear()
    this.state.failed = true
  }

  close(): void {
    if (this.phase === 'closed') return
    this.hide()
    if (this.phase !== 'new') this.run('unload')
    this.phase = 'closed'
    this.settle?.()
  }
}
