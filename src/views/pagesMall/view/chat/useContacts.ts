import { computed, shallowRef, watch } from 'vue'
import { mallRecord, type Rows } from '@/api/answers'
import { getChatContacts } from '@/api/mallApi'
import { usePagedList } from '@/components/pagedList'
import { globalSocketIO } from '@/domain/chat/globalSocket'
import { asMallMember } from '@/domain/session'
import { useMallStore } from '@/store'
import type { ChatContact } from '@/types'
import { listOf, num, numeric } from '@/utils/values'

const PATIENCE = 10_000
const LOST = { msg: '网络异常，请稍后再试' }

type StoreId = ChatContact['storeId']
const idOf = ({ storeId }: ChatContact) => String(storeId)

/** `moment` is a running number, not a time: the higher it is, the later the data was requested or reported. */
interface Contact extends ChatContact {
  moment: number
}

/** The shops that the member has chatted with, the latest chat first. The chat server reports changes. */
export function useContacts() {
  let moment = 0
  /** The `msgId` of the last row of each loaded page. The request for the next page must contain it. */
  const ends: ChatContact['msgId'][] = []

  const list = usePagedList(
    async ({ page: current, limit: pageSize }): Promise<Rows<Contact>> => {
      await asMallMember()
      const asked = ++moment
      const rows = listOf(mallRecord(await getChatContacts({ pageSize, current, msgId: ends[current - 1] })))
      ends[current] = rows.at(-1)?.msgId
      return { rows: rows.map(row => ({ ...row, moment: asked })), more: rows.length === pageSize }
    },
    { idOf },
  )

  /** The chats that the chat server has reported as changed, the latest first. */
  const news = shallowRef<Contact[]>([])

  const contacts = computed(() => {
    const [first] = list.tableList
    const since = news.value.filter(contact => !first || contact.moment > first.moment)
    const ids = new Set(since.map(idOf))
    return [...since, ...list.tableList.filter(contact => !ids.has(idOf(contact)))]
  })

  const frame = computed(() => ({ ...list.frame, count: contacts.value.length }))

  function change(storeId: StoreId, work: (contact: Contact) => Contact[]) {
    const changed = (rows: Contact[]) => rows.flatMap(row => (idOf(row) === String(storeId) ? work(row) : [row]))
    news.value = changed(news.value)
    list.tableList = changed(list.tableList)
  }

  const setUnread = (storeId: StoreId, count: number) =>
    change(storeId, contact => [{ ...contact, receiveMsgNumber: numeric(count) }])

  const identity = () => ({ userId: useMallStore().userInfo.memberId, role: 1 })

  async function connected() {
    const socket = await globalSocketIO.getSocket()
    if (!socket?.connected) throw LOST
    return socket
  }

  /** Tells the chat server for which shops to report unread messages. Must be repeated on each new connection. */
  async function announce() {
    const storeIds = contacts.value.map(idOf).join()
    const socket = await connected().catch(() => undefined)
    if (storeIds) socket?.emit('send_store_ids', { storeIds, ...identity() })
  }
  watch(() => contacts.value.length, announce)

  globalSocketIO.onChange('connect', () => list.refresh().then(announce))
  globalSocketIO.onChange('contact_change', contact => {
    const others = news.value.filter(other => idOf(other) !== idOf(contact))
    news.value = [{ ...contact, moment: ++moment }, ...others]
    if (list.frame.failure) void list.refresh()
  })
  globalSocketIO.onChange('unread_num_change', ({ storeId, unreadNum }) => setUnread(storeId, num(unreadNum)))

  async function readAll({ storeId }: ChatContact) {
    const socket = await connected()
    socket.emit('member_read_all', { storeId, ...identity() })
    setUnread(storeId, 0)
  }

  async function remove({ storeId }: ChatContact) {
    const socket = await connected()
    const removal = socket.timeout(PATIENCE).emitWithAck('member_remove_contact', { storeId, ...identity() })
    await removal.catch(() => Promise.reject(LOST))
    change(storeId, () => [])
  }

  return { contacts, frame, readAll, remove }
}
