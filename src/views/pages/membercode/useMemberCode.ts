import { useIntervalFn, useTimeoutFn } from '@vueuse/core'
import { computed, onScopeDispose, ref, watch, type Ref } from 'vue'
import { checkUserQrCodeExistsApi, generateUserQrCodeDataApi, getMemberDynamicCodeApi } from '@/api/lzApi'
import { useCodeLife } from '@/components/codes'
import type { CodeKind } from '@/domain/memberCode'
import { toast } from '@/platform/feedback'
import type { ApiResponse, MemberCode } from '@/types'
import { failureText, PATIENCE } from '@/utils/failures'
import { isRecord, num, textOf } from '@/utils/values'

const USE_CHECK = 5_000

interface Source {
  ask: () => Promise<ApiResponse<MemberCode>>
  /** What the member reads when the answer holds no code, and when there is no answer. */
  absent: string
  failed: string
}

const sources: Record<CodeKind, Source> = {
  member: {
    ask: () => getMemberDynamicCodeApi({}),
    absent: '获取会员码失败',
    failed: '获取二维码失败',
  },
  wallet: {
    ask: () => generateUserQrCodeDataApi({ cardType: 1 }),
    absent: '获取内部钱包码失败',
    failed: '获取二维码失败',
  },
  gift: {
    ask: () => generateUserQrCodeDataApi({ cardType: 2 }),
    absent: '获取提货券付款码失败',
    failed: '获取提货券付款码失败',
  },
}

/** Whether a till takes money by it, and so uses it up. */
const pays = (kind: CodeKind) => kind !== 'member'

function read({ data }: ApiResponse<MemberCode>): string {
  return textOf(isRecord(data) ? data.payCode || data.memberCode || data.code : data)
}

/**
 * The one code on screen. Every request has a number, so that a code of another kind, or one that has been replaced, never
 * comes back. While the page is in view the code is renewed before it gets too old, and one that pays as soon as a till has
 * used it.
 */
export function useMemberCode(
  kind: Ref<CodeKind>,
  visible: Ref<boolean>,
  { received, used }: Record<'received' | 'used', (kind: CodeKind) => void>,
) {
  const code = ref('')
  const error = ref('')
  /** Whether the back end has answered. */
  const refused = ref(false)
  const loading = computed(() => !code.value && !error.value)
  let newest = 0
  /** The last request for another kind of code. */
  let former = 0
  /** Not every back end knows the codes of vouchers. Of one that it has never known, its no doesn't say that it is used. */
  let isKnown = false

  const life = useCodeLife(visible, isBack =>
    renew({ quietly: kind.value === 'gift' || (isBack && kind.value === 'wallet') }),
  )
  const useCheck = useIntervalFn(checkUse, USE_CHECK, { immediate: false })

  /** Nobody stands at a till for a minute. An answer that comes after all still counts. */
  const patience = useTimeoutFn(
    () => {
      refused.value = false
      code.value = ''
      error.value = sources[kind.value].failed
    },
    PATIENCE,
    { immediate: false },
  )

  /** Puts a new code in place of the present one, which stays on screen until then if that is to happen quietly. */
  async function renew({ quietly = false } = {}) {
    const request = ++newest
    const { ask, absent, failed } = sources[kind.value]
    life.end()
    useCheck.pause()
    error.value = ''
    if (!quietly) code.value = ''
    patience.start()
    try {
      const answer = await ask()
      // Whoever has tapped again gets the code that comes first.
      if (request !== newest && (code.value || request <= former)) return
      patience.stop()
      code.value = read(answer)
      refused.value = !code.value
      error.value = code.value ? '' : absent
      // The next one may end it, which doesn't mean that a till has used it.
      if (!code.value || request !== newest) return
      life.begin()
      isKnown = kind.value === 'wallet'
      if (visible.value && pays(kind.value)) {
        useCheck.resume()
        if (!isKnown) void checkUse()
      }
      received(kind.value)
    } catch (reason) {
      if (request !== newest) return
      patience.stop()
      code.value = ''
      refused.value = !!failureText(reason)
      error.value = failureText(reason, failed)
    }
  }

  async function checkUse() {
    const request = newest
    try {
      const { data } = await checkUserQrCodeExistsApi({ qrCode: code.value })
      if (request !== newest || !visible.value) return
      const exists = num(data?.exists, NaN)
      isKnown ||= exists > 0
      if (!isKnown || exists !== 0) return
      toast('二维码已使用，正在刷新')
      used(kind.value)
      void renew({ quietly: true })
    } catch (reason) {
      console.error(reason)
    }
  }

  function drop() {
    former = ++newest
    patience.stop()
    life.end()
    code.value = error.value = ''
  }

  watch(kind, drop, { flush: 'sync' })
  watch(
    [visible, kind],
    () => {
      useCheck.pause()
      if (!visible.value || patience.isPending.value) return
      if (!code.value) return void renew()
      if (!pays(kind.value)) return
      useCheck.resume()
      void checkUse()
    },
    { immediate: true },
  )
  onScopeDispose(drop)

  return { code, error, refused, loading, renew }
}
