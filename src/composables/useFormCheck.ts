import { reactive, watch } from 'vue'

/** What is wrong with a field, as the user reads it; empty when it is right. */
export type FieldChecks<Form> = { [field in keyof Form]?: (form: Form) => string }

/**
 * The messages under the fields of a form. A field is checked when the user leaves it, and all of
 * them before the form is sent; a message goes as soon as its field is right.
 */
export function useFormCheck<Form extends object>(form: () => Form, checks: FieldChecks<Form>) {
  type Field = keyof Form & string
  const errors = reactive<{ [field in string]?: string }>({})

  function check(field: Field): boolean {
    errors[field] = checks[field]?.(form()) ?? ''
    return !errors[field]
  }

  function checkAll(): boolean {
    return (Object.keys(checks) as Field[]).map(check).every(Boolean)
  }

  watch(form, () => {
    for (const field of Object.keys(errors) as Field[]) {
      if (errors[field] && !checks[field]?.(form()))
        errors[field] = ''
    }
  }, { deep: true })

  return { errors, check, checkAll }
}
