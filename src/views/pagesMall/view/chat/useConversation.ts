import { onScopeDispose } from 'vue'
import { sessionEpoch } from '@/store'
import { openConversation } from './conversation'

const conversations = new Map<string, ReturnType<typeof openConversation>>()

/** Gives the member's chat with a shop, which its pages share. After they close, it lasts until all is sent. */
export function useConversation(storeId: string, sourceUrl: string) {
  const key = `${sessionEpoch()} ${storeId}`
  const conversation = conversations.get(key) ?? openConversation(storeId, () => conversations.delete(key))
  conversations.set(key, conversation)
  conversation.enter(sourceUrl)
  onScopeDispose(conversation.leave)
  return conversation
}
