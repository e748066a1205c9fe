import { reactive, shallowReactive, shallowRef, type Component } from 'vue'
import { pageTable, type PageWindow, type Route } from './pages'
import type { Query } from './queries'

export interface Hooks {
  load: (query: Query) => void
  show: () => void
  ready: () => void
  hide: () => void
  /** The page's work is done. The page closes soon, when the member has had time to read the message. */
  done: () => void
  unload: () => void
  /** The refresh sign stays until the promise settles. */
  pullDownRefresh: () => unknown
  /** The end of the page is in view: the member has scrolled there (`isScrolled`), or the page is short. */
  reachBottom: (isScrolled: boolean) => void
  pageScroll: (top: number) => void
  /** True keeps the page open. */
  backPress: () => boolean | void
}
type HookName = keyof Hooks

/** How far the page has come. A component that joins the page later runs the hooks that it has missed. */
type Phase = 'new' | 'loaded' | 'ready' | 'closed'

/** The last page id. It begins with the time, since the browser's history still holds the ids from before a reload. */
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
  /** The height of the page's content in px, including what is scrolled out of view. */
  height = 1
  /** Gives this page's answer to the page that asked for it. `isLate`: this page had closed before it could answer. */
  settle?: (answer?: unknown, isLate?: boolean) => unknown
  /** The answer of another page, which this page had opened before a reload. `route`: the page that has answered. */
  answer?: { route: Route; value: unknown }
  /** Runs `reachBottom` when the end of the page is in view. */
  checkBottom = (): void => {}
  /** Functions that close the popups on the page; the newest popup comes last. */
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

  /** Prepares the page for a new screen: its first one, or another after a failure or `clear`. */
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

  /**
   * Loads the page in view anew by running its `show` hooks, but not those of `onEnter`, which may undo what the member
   * has chosen. A page out of view runs its hooks anyway when it shows again.
   */
  renew(): void {
    if (!this.state.visible) return
    this.isRenewing = true
    this.run('show')
    this.isRenewing = false
  }

  /** Removes the page's screen and all its state. */
  clear(): void {
    if (this.phase !== 'new') this.run('unload')
    this.screen.value = undefined
    this.scrollTop = 0
  }

  /** Removes a screen that has thrown an error. The page then offers to load it again. */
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
