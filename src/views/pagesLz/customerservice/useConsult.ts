import { useRecord } from '@/components/pagedList'
import { usePoll } from '@/components/usePoll'
import { useTalk } from './talk'

const PAUSE = 5000

/** Opens the member's talk with customer service. While its page is in view it asks for what is new. */
export function useConsult() {
  const talk = useTalk()
  const { record: consult, frame } = useRecord(async () => {
    const opened = await talk.open()
    poll.start()
    return opened
  })
  const poll = usePoll({
    pause: PAUSE,
    ask: () => talk.findNews().catch(() => {}),
    take: () => true,
    failed: () => {},
  })
  return { ...talk, consult, frame }
}
