import type { SpokenLine, VoiceMatch } from '@/api/bill'
import type { Dictated } from '@/common/utils/dictation'
import type { ApiResponse } from '@/common/utils/request'
import type { Recording } from '@/platform/recorder'
import { onScopeDispose, reactive } from 'vue'
import { sendVoice } from '@/common/utils/dictation'
import { chain, getStamp, remove } from '@/common/utils/timer'
import { toast } from '@/common/utils/toast'

export const STATUS = { READY: 0, RECORDING: 1, RESULT: 2, ADDED: 3 } as const

/** What the list of matches shows. */
export interface VoiceMatchResult extends Required<VoiceMatch> {
  voiceText: string
}

interface AssistantParts {
  match: (words: string[]) => Promise<ApiResponse<VoiceMatch | null>>
  /** Called when several goods fit, so that the user chooses one. */
  offer: (goods: VoiceMatchResult) => void
  select: (line: SpokenLine) => void
}

const PATIENCE = 8000
const PUNCTUATION = ['。', '，', '？', '！', '、', '；', '“', '”', '《', '》', '-', '']
const NOT_UNDERSTOOD = '没有听清您说了什么，请重试'

const AT_REST = { status: STATUS.READY as number, result: '', isUnmatched: false, loading: false, btnText: '按住说话' }

let assistants = 0

/** What becomes of a recording: words, matches, a line. Every way ends with the button ready again. */
export function useAssistant({ match, offer, select }: AssistantParts) {
  const state = reactive({ ...AT_REST })
  const watchdog = `billVoice:${++assistants}`
  /** The recording that is being turned into words, or into goods. */
  let awaited: { giveUp?: () => void } | undefined

  function show(shown: Partial<typeof AT_REST> = {}) {
    Object.assign(state, AT_REST, shown)
  }

  const showResult = (result = NOT_UNDERSTOOD) => show({ status: STATUS.RESULT, result })

  function stopWaiting() {
    awaited?.giveUp?.()
    awaited = undefined
    remove(watchdog)
  }

  async function send(recording: Recording) {
    show({ status: STATUS.RESULT, result: '语音解析中...', loading: true, btnText: 'loading' })
    const own: typeof awaited = awaited = {}
    const sentAt = getStamp()
    chain({ id: watchdog, interval: 0, func: () => getStamp() - sentAt > PATIENCE && hear({ outcome: 'broken' }) })

    const sound = await recording.stop().catch(failure => console.warn('recording', failure))
    if (awaited !== own)
      return
    if (sound)
      own.giveUp = sendVoice(sound, hear)
    else
      hear({ outcome: 'broken' })
  }

  function hear(dictated: Dictated) {
    stopWaiting()
    if (dictated.outcome === 'refused') {
      toast('音频解析失败')
      return show()
    }
    const words = dictated.outcome === 'heard' ? dictated.words.filter(word => !PUNCTUATION.includes(word)) : []
    return words.length ? lookUp(words) : showResult()
  }

  async function lookUp(words: string[]) {
    const voiceText = words.join('')
    const own: typeof awaited = awaited = {}
    show({ status: STATUS.RESULT, result: voiceText, loading: true, btnText: '语音开单中' })
    // A request that fails is shown by the request layer.
    const answer = await match(words).catch(() => undefined)
    if (awaited !== own)
      return
    if (!answer?.success)
      return showResult(answer?.message || undefined)

    const details = answer.result?.details ?? []
    if (!details.length)
      return show({ status: STATUS.RESULT, result: '没有匹配到您说的内容，请重试', isUnmatched: true })
    showResult(voiceText)
    if (details.length === 1)
      accept(details[0])
    else
      offer({ voiceToken: answer.result?.voiceToken ?? {}, details, voiceText })
  }

  function accept(line: SpokenLine) {
    state.status = STATUS.ADDED
    select(line)
  }

  onScopeDispose(stopWaiting)

  return {
    state,
    send,
    accept,
    listen: () => show({ status: STATUS.RECORDING }),
    rest: () => show(),
    /** After closing the assistant the user goes on by hand: what was said must not come onto the bill as well. */
    giveUp: stopWaiting,
  }
}
