import { onScopeDispose } from 'vue'
import { sessionEpoch } from '@/store'
import { openConversation } from './conversation'

const conversations = new Map<string, ReturnType<typeof openConversation>>()

/** The chat with a shop, for all pages that show it. It stays open after them until the member's messages are sent. */
export function useConversation(storeId: string, sourceUrl: string) {
  const key = `${sessionEpoch()} ${storeId}`
  const conversation = conversations.get(key) ?? openConversation(storeId, () => conversations.delete(key))
  conversations.set(key, conversation)
  conversation.enter(sourceUrl)
  onScopeDispose(conversation.leave)
  return conversation
}
