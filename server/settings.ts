export const settings = {
  port: Number(process.env.PORT ?? 8080),
  host: process.env.HOST ?? '127.0.0.1',
  /** The password of every demo account. */
  demoPassword: process.env.DEMO_PASSWORD ?? 'demo1234',
  /** Whether the phones must take a newer screen package. */
  forceUpdate: Boolean(process.env.FORCE_UPDATE),
}
