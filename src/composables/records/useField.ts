import type { InjectionKey, Ref } from 'vue'
import type { Field, Model } from './fields'
import { computed, inject, provide, ref } from 'vue'
import { isRequired, objectionTo, valueOf } from './fields'

const IS_CHECKED: InjectionKey<Ref<boolean>> = Symbol('the form has been checked')

/** From the moment that it is true, every field of the form says what is wrong with it. */
export function provideChecking(isChecked: Ref<boolean>): void {
  provide(IS_CHECKED, isChecked)
}

/**
 * One field of a form. Each follows its own value only, so that typing costs the same in a record of
 * any size. It objects once the user has left it, and stops as soon as it is right.
 */
export function useField(props: { field: Field<Model>, model: Model }) {
  const isChecked = inject(IS_CHECKED, ref(false))
  const isLeft = ref(false)

  function write(values: Model) {
    Object.assign(props.model, values)
    props.field.changed?.(props.model)
    isLeft.value ||= 'checksAtOnce' in props.field
  }

  return {
    value: computed({
      get: () => valueOf(props.field, props.model),
      set: value => 'key' in props.field && value !== props.model[props.field.key] && write({ [props.field.key]: value }),
    }),
    write,
    leave: () => isLeft.value = true,
    /** What its `form-row` shows. */
    row: computed(() => ({
      label: props.field.label,
      required: isRequired(props.field, props.model),
      error: isChecked.value || isLeft.value ? objectionTo(props.field, props.model) : '',
    })),
  }
}
