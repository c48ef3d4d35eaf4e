// A publisher that has subscribed hears itself, as every other window does.
const subscribers = new Map<string, Set<(text: string) => void>>()

export function subscribe(channel: string, hear: (text: string) => void) {
  const all = subscribers.get(channel) ?? new Set()
  subscribers.set(channel, all.add(hear))
  return () => {
    all.delete(hear)
  }
}

export function publish(channel: string, text = '') {
  for (const hear of [...(subscribers.get(channel) ?? [])]) hear(text)
}
