/** Leads to the first faulty field once its message is drawn. False when no field has one. */
export async function focusFirstError(form: HTMLElement): Promise<boolean> {
  await new Promise(requestAnimationFrame);
  const field = form.querySelector<HTMLElement>('[aria-invalid=true]');
  field?.focus();
  return !!field;
}
