declare const unknownField: unique symbol

/** Stands where a record has a field that its type doesn't know. */
interface UnknownField {
  readonly [unknownField]: never
}

export type Keys<Type> = Type extends unknown ? keyof Type : never
type Field<Type, Key> = Type extends unknown ? (Key extends keyof Type ? Type[Key] : never) : never

/**
 * The type that an answer must have so that misspelt fields don't compile: that of `Given`, but with an `UnknownField`
 * in place of each field, at any depth, that `Type` doesn't have. `Type` itself would let them pass, since all fields
 * of the records are optional.
 */
export type Exactly<Type, Given> = unknown extends Type
  ? Given
  : Given extends readonly (infer Item)[]
    ? Exactly<Field<Type, number>, Item>[]
    : Given extends object
      ? {
          [Key in keyof Given]: Key extends Keys<Type>
            ? Exactly<Field<Type, Key>, Given[Key]>
            : UnknownField | undefined
        }
      : Type | null
