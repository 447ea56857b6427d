import type { CareCampaign } from '@/inbox/care/use-care-campaigns'
import type { CareSubscription } from '@/inbox/care/use-care-subscription'

const HOUR = 3600
const DAY = 24 * HOUR

const step = (stepIndex: number, delaySeconds: number, content: string, messageType: 'static' | 'agent_prompt') => ({
  stepIndex,
  delaySeconds,
  messageType,
  content,
})

export function lotusCampaigns(): CareCampaign[] {
  return [
    {
      id: 'care-quote',
      name: 'Nhắc lại báo giá',
      description: 'Hỏi thăm khách đã nhận báo giá sỉ mà chưa trả lời',
      campaignType: 'stop_on_reply',
      isEnabled: true,
      steps: [
        step(0, DAY, 'Chào @name, anh/chị đã xem báo giá của @shop chưa ạ?', 'static'),
        step(
          1,
          3 * DAY,
          'Ask kindly whether the price or the delivery is what holds the customer back.',
          'agent_prompt',
        ),
        step(2, 7 * DAY, 'Báo giá còn hiệu lực đến hết tuần này ạ.', 'static'),
      ],
    },
    {
      id: 'care-welcome',
      name: 'Chào khách mới',
      description: 'Giới thiệu thẻ thành viên trong tuần đầu',
      campaignType: 'continuous',
      isEnabled: true,
      steps: [
        step(0, HOUR, 'Cảm ơn @name đã ghé @shop! Đây là mã giảm 10% cho lần tới: LOTUS10', 'static'),
        step(1, 5 * DAY, 'Tuần này có trà sen mới, @name thử nhé.', 'static'),
      ],
    },
    { id: 'care-birthday', name: 'Sinh nhật', campaignType: 'continuous', isEnabled: false, steps: [] },
  ]
}

/** By conversation id. */
export function lotusSubscriptions(): Map<string, CareSubscription> {
  const next = new Date(Date.now() + 20 * HOUR * 1000).toISOString()
  const quote = { campaignName: 'Nhắc lại báo giá', totalSteps: 3 }
  return new Map<string, CareSubscription>([
    ['talk-wholesale', { ...quote, isEnabled: true, status: 'active', currentStepIndex: 0, nextRunAt: next }],
    ['talk-regular', { ...quote, isEnabled: false, status: 'active', currentStepIndex: 1, nextRunAt: next }],
    ['talk-stale', { ...quote, isEnabled: true, status: 'completed', currentStepIndex: 2 }],
    ['talk-missing-media', { ...quote, isEnabled: true, status: 'cancelled_by_reply', currentStepIndex: 1 }],
  ])
}
