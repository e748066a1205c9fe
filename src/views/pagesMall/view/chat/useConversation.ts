import { onScopeDispose } from 'vue'
import { sessionEpoch } from '@/store'
import { openConversation } from './conversation'

const conversations = new Map<string, ReturnType<typeof openConversation>>()

/** The member's talk with a shop. Pages of the same shop share it, and it lasts until all is said. */
export function useConversation(storeId: string, sourceUrl: string) {
  const key = `${sessionEpoch()} ${storeId}`
  const conversation = conversations.get(key) ?? openConversation(storeId, () => conversations.delete(key))
  conversations.set(key, conversation)
  conversation.enter(sourceUrl)
  onScopeDispose(conversation.leave)
  return conversation
}
