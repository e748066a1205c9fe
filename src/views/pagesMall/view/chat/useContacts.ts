import { watch } from 'vue'
import { getChatContacts } from '@/api/mallApi'
import { mallRecord, usePagedList, type Rows } from '@/components/pagedList'
import { globalSocketIO } from '@/domain/chat/globalSocket'
import { asMallMember } from '@/domain/session'
import { useMallStore } from '@/store'
import type { ChatContact } from '@/types'
import { listOf, num, numeric } from '@/utils/values'

const PATIENCE = 10_000
const LOST = { msg: '网络异常，请稍后再试' }

type StoreId = ChatContact['storeId']

/** The shops that the member has talked to, the last one first. The chat server tells what changes. */
export function useContacts() {
  /** The last message of each page, where the next one begins. */
  const ends: ChatContact['msgId'][] = []

  const contacts = usePagedList(async ({ page: current, limit: pageSize }): Promise<Rows<ChatContact>> => {
    await asMallMember()
    const rows = listOf(mallRecord(await getChatContacts({ pageSize, current, msgId: ends[current - 1] })))
    ends[current] = rows.at(-1)?.msgId
    return { rows, more: rows.length === pageSize }
  })

  const others = (storeId: StoreId) => contacts.tableList.filter(contact => String(contact.storeId) !== String(storeId))

  function setUnread(storeId: StoreId, count: number) {
    const rest = others(storeId)
    contacts.tableList = contacts.tableList.map(contact =>
      rest.includes(contact) ? contact : { ...contact, receiveMsgNumber: numeric(count) },
    )
  }

  const identity = () => ({ userId: useMallStore().userInfo.memberId, role: 1 })

  async function connected() {
    const socket = await globalSocketIO.getSocket()
    if (!socket?.connected) throw LOST
    return socket
  }

  /** On each connection the server tells only of shops that were named to it. */
  async function announce() {
    const storeIds = contacts.tableList.map(({ storeId }) => storeId).join()
    const socket = await connected().catch(() => undefined)
    if (storeIds) socket?.emit('send_store_ids', { storeIds, ...identity() })
  }
  watch(() => contacts.frame.count, announce)

  globalSocketIO.onChange('connect', () => contacts.refresh().then(announce))
  globalSocketIO.onChange('contact_change', contact => {
    contacts.tableList = [contact, ...others(contact.storeId)]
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
    contacts.tableList = others(storeId)
  }

  return { contacts, readAll, remove }
}
