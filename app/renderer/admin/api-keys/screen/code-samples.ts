/** Placeholders that users replace with their own URL and key. */
export const BASE_URL = 'https://YOUR-LUMBEK-BACKEND'
export const KEY_PLACEHOLDER = 'YOUR-LUMBEK-API-KEY'

interface SampleComments {
  chat: string
  listAgents: string
  listSessions: string
}

export function buildCurlSample(base: string, key: string, comments: SampleComments): string {
  return `# ${comments.chat}
curl -X POST ${base}/v1/chat/completions \\
  -H "Authorization: Bearer ${key}" \\
  -H "Content-Type: application/json" \\
  -d '{
    "agent": "your-agent-key",
    "messages": [{"role": "user", "content": "Hello!"}]
  }'

# ${comments.listAgents}
curl ${base}/v1/agents \\
  -H "Authorization: Bearer ${key}"

# ${comments.listSessions}
curl ${base}/v1/sessions \\
  -H "Authorization: Bearer ${key}"`
}

export function buildTypeScriptSample(base: string, key: string, comments: SampleComments): string {
  return `const BASE_URL = "${base}";
const API_KEY = "${key}";

// ${comments.chat}
const response = await fetch(\`\${BASE_URL}/v1/chat/completions\`, {
  method: "POST",
  headers: {
    "Authorization": \`Bearer \${API_KEY}\`,
    "Content-Type": "application/json",
  },
  body: JSON.stringify({
    agent: "your-agent-key",
    messages: [{ role: "user", content: "Hello!" }],
  }),
});
const data = await response.json();
console.log(data.choices[0].message.content);

// ${comments.listAgents}
const agents = await fetch(\`\${BASE_URL}/v1/agents\`, {
  headers: { "Authorization": \`Bearer \${API_KEY}\` },
}).then((r) => r.json());`
}

export function buildGoSample(base: string, key: string, comments: SampleComments): string {
  return `package main

import (
	"bytes"
	"encoding/json"
	"fmt"
	"io"
	"net/http"
)

func main() {
	baseURL := "${base}"
	apiKey := "${key}"

	// ${comments.chat}
	body, _ := json.Marshal(map[string]any{
		"agent": "your-agent-key",
		"messages": []map[string]string{
			{"role": "user", "content": "Hello!"},
		},
	})
	req, _ := http.NewRequest("POST", baseURL+"/v1/chat/completions", bytes.NewReader(body))
	req.Header.Set("Authorization", "Bearer "+apiKey)
	req.Header.Set("Content-Type", "application/json")

	resp, err := http.DefaultClient.Do(req)
	if err != nil {
		panic(err)
	}
	defer resp.Body.Close()

	result, _ := io.ReadAll(resp.Body)
	fmt.Println(string(result))
}`
}
