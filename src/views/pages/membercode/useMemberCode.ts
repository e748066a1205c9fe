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
  fetchCode: () => Promise<ApiResponse<MemberCode>>
  /** Shown when the answer holds no code. */
  absent: string
  /** Shown when no answer comes, or a refusal without a text. */
  failed: string
}

const sources: Record<CodeKind, Source> = {
  member: {
    fetchCode: () => getMemberDynamicCodeApi({}),
    absent: '获取会员码失败',
    failed: '获取二维码失败',
  },
  wallet: {
    fetchCode: () => generateUserQrCodeDataApi({ cardType: 1 }),
    absent: '获取内部钱包码失败',
    failed: '获取二维码失败',
  },
  gift: {
    fetchCode: () => generateUserQrCodeDataApi({ cardType: 2 }),
    absent: '获取提货券付款码失败',
    failed: '获取提货券付款码失败',
  },
}

/** Tells whether codes of this kind pay at a till, which uses them up. */
const pays = (kind: CodeKind) => kind !== 'member'

function read({ data }: ApiResponse<MemberCode>): string {
  return textOf(isRecord(data) ? data.payCode || data.memberCode || data.code : data)
}

/**
 * The member's code on screen. Every request has a number, so that a late answer can't bring back a code of another
 * kind or an older one. While the page is in view, the code is renewed before it gets too old. A code that pays is also
 * renewed as soon as a till has used it.
 */
export function useMemberCode(
  kind: Ref<CodeKind>,
  visible: Ref<boolean>,
  { received, used }: Record<'received' | 'used', (kind: CodeKind) => void>,
) {
  const code = ref('')
  const error = ref('')
  /** True if the back end has answered, but without a code. */
  const refused = ref(false)
  const loading = computed(() => !code.value && !error.value)
  let newest = 0
  /** Requests up to this one were for a kind of code that the member has left. Their answers are dropped. */
  let former = 0
  /**
   * True once the back end is known to have this code on record. Only then does the answer "doesn't exist" mean that
   * the code has been used: some back ends never have the codes of vouchers on record.
   */
  let isKnown = false

  const life = useCodeLife(visible, isBack =>
    renew({ quietly: kind.value === 'gift' || (isBack && kind.value === 'wallet') }),
  )
  const usageCheck = useIntervalFn(checkUse, USE_CHECK, { immediate: false })

  /** Reports a failure after five seconds so that the member at the till can try again. A later answer still counts. */
  const patience = useTimeoutFn(
    () => {
      refused.value = false
      code.value = ''
      error.value = sources[kind.value].failed
    },
    PATIENCE,
    { immediate: false },
  )

  /** Asks for a new code. With `quietly`, the present one stays on screen until the new one has come. */
  async function renew({ quietly = false } = {}) {
    const request = ++newest
    const { fetchCode, absent, failed } = sources[kind.value]
    life.end()
    usageCheck.pause()
    error.value = ''
    if (!quietly) code.value = ''
    patience.start()
    try {
      const answer = await fetchCode()
      // If the member has tapped again meanwhile, the code that comes first shows.
      if (request !== newest && (code.value || request <= former)) return
      patience.stop()
      code.value = read(answer)
      refused.value = !code.value
      error.value = code.value ? '' : absent
      // A newer request may make this code invalid. `checkUse` would then wrongly report that a till has used it.
      if (!code.value || request !== newest) return
      life.begin()
      isKnown = kind.value === 'wallet'
      if (visible.value && pays(kind.value)) {
        usageCheck.resume()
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
      usageCheck.pause()
      if (!visible.value || patience.isPending.value) return
      if (!code.value) return void renew()
      if (!pays(kind.value)) return
      usageCheck.resume()
      void checkUse()
    },
    { immediate: true },
  )
  onScopeDispose(drop)

  return { code, error, refused, loading, renew }
}
