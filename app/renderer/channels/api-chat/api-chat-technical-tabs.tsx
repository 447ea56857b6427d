import { useTexts } from '@/foundation/texts/use-texts'
import { Badge } from '@/foundation/ui/badge'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/foundation/ui/tabs'
import {
  buildDeliveryLookupCurlSample,
  buildInboundCurlSample,
  buildInboundPayloadSample,
  buildWebhookReplySample,
  DELIVERY_QUERY,
  deliveriesPath,
  HMAC_FORMULA,
  inboundPath,
  VERIFIER_SAMPLE,
} from './api-chat-samples'
import { CodeSampleBlock } from './code-sample-block'
import { Note } from './note'

interface ApiChatTechnicalTabsProps {
  /** Empty before the channel is saved. */
  inboundUrl: string
  deliveriesUrl: string
}

/** The API reference for a partner's developers, with code samples. */
export function ApiChatTechnicalTabs({ inboundUrl, deliveriesUrl }: ApiChatTechnicalTabsProps) {
  const { t } = useTexts('api-chat')
  return (
    <Tabs defaultValue="inbound">
      <TabsList>
        <TabsTrigger value="inbound">{t('integration.tabs.inbound')}</TabsTrigger>
        <TabsTrigger value="webhook">{t('integration.tabs.webhook')}</TabsTrigger>
        <TabsTrigger value="delivery">{t('integration.tabs.delivery')}</TabsTrigger>
      </TabsList>
      <TabsContent value="inbound" className="flex flex-col gap-4">
        <InboundTab inboundUrl={inboundUrl} />
      </TabsContent>
      <TabsContent value="webhook" className="flex flex-col gap-4">
        <WebhookTab />
      </TabsContent>
      <TabsContent value="delivery" className="flex flex-col gap-4">
        <DeliveryTab deliveriesUrl={deliveriesUrl} />
      </TabsContent>
    </Tabs>
  )
}

function InboundTab({ inboundUrl }: { inboundUrl: string }) {
  const { t } = useTexts('api-chat')
  const message = t('integration.inboundTab.sampleMessage')
  return (
    <>
      <Note title={t('integration.inboundTab.endpointLabel')}>
        <Endpoint method="POST" address={inboundUrl || inboundPath()} />
        {t('integration.inboundTab.authHint')}
      </Note>
      <CodeSampleBlock
        title={t('integration.inboundTab.payloadTitle')}
        code={buildInboundPayloadSample(message)}
        language="json"
      />
      <p className="text-muted-foreground text-xs">{t('integration.inboundTab.payloadNote')}</p>
      <CodeSampleBlock
        title={t('integration.inboundTab.curlTitle')}
        code={buildInboundCurlSample(inboundUrl, message)}
        language="bash"
      />
      <Note title={t('integration.inboundTab.responseTitle')}>{t('integration.inboundTab.idempotencyNote')}</Note>
    </>
  )
}

function WebhookTab() {
  const { t } = useTexts('api-chat')
  return (
    <>
      <CodeSampleBlock
        title={t('integration.webhookTab.payloadTitle')}
        code={buildWebhookReplySample(t('integration.webhookTab.sampleReply'))}
        language="json"
      />
      <Note title={t('integration.webhookTab.headersTitle')}>
        <ul className="list-disc pl-4">
          <li>{t('integration.webhookTab.headerEventId')}</li>
          <li>{t('integration.webhookTab.headerTimestamp')}</li>
          <li>{t('integration.webhookTab.headerSignature')}</li>
        </ul>
      </Note>
      <Note title={t('integration.webhookTab.canonicalTitle')}>
        <code className="block text-foreground">{HMAC_FORMULA}</code>
        {t('integration.webhookTab.canonicalNote')}
      </Note>
      <CodeSampleBlock title={t('integration.webhookTab.verifierTitle')} code={VERIFIER_SAMPLE} language="javascript" />
      <Note title={t('integration.webhookTab.dedupeTitle')}>{t('integration.webhookTab.dedupeNote')}</Note>
    </>
  )
}

function DeliveryTab({ deliveriesUrl }: { deliveriesUrl: string }) {
  const { t } = useTexts('api-chat')
  return (
    <>
      <Note title={t('integration.deliveryTab.httpsTitle')}>{t('integration.deliveryTab.httpsNote')}</Note>
      <Note title={t('integration.deliveryTab.retryTitle')}>{t('integration.deliveryTab.retryNote')}</Note>
      <Note title={t('integration.deliveryTab.lookupTitle')}>
        <Endpoint method="GET" address={deliveriesUrl || deliveriesPath() + DELIVERY_QUERY} />
        {t('integration.deliveryTab.lookupNote')}
      </Note>
      <CodeSampleBlock
        title={t('integration.deliveryTab.lookupTitle')}
        code={buildDeliveryLookupCurlSample(deliveriesUrl)}
        language="bash"
      />
      <p className="flex flex-wrap items-center gap-1.5 text-sm">
        {t('integration.deliveryStatesLabel')}
        <Badge variant="secondary">{t('deliveryStatus.pending')}</Badge>
        <Badge variant="success">{t('deliveryStatus.delivered')}</Badge>
        <Badge variant="destructive">{t('deliveryStatus.failed')}</Badge>
      </p>
      <Note title={t('integration.deliveryTab.scopeTitle')}>{t('integration.deliveryTab.scopeNote')}</Note>
    </>
  )
}

function Endpoint({ method, address }: { method: string; address: string }) {
  return (
    <code className="wrap-anywhere block text-foreground">
      {method} {address}
    </code>
  )
}
