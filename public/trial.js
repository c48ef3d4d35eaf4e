// Watches the first start of a new package: one that doesn't come up gives way to the last one at once.
async function giveWay() {
  const start = await caches.open('start')
  const onTrial = await start.delete('/tried') // until the app has kept the package
  if (onTrial) location.reload()
}
addEventListener('error', giveWay, true)
addEventListener('unhandledrejection', giveWay)
// Some browsers tell nothing of what goes wrong in a module.
addEventListener('load', () => setTimeout(giveWay, 5000))
