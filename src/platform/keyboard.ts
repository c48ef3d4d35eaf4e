/** The keyboard takes half of the page: the field that is typed in stays in sight. */
export function followKeyboard() {
  visualViewport?.addEventListener('resize', () => {
    const field = document.activeElement
    if (field?.matches('input, textarea')) field.scrollIntoView({ block: 'nearest' })
  })
}
