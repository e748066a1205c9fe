declare const unknownField: unique symbol

/** Stands where a record has a field that its type doesn't know. */
interface UnknownField {
  readonly [unknownField]: never
}

type Keys<Type> = Type extends unknown ? keyof Type : never
type Field<Type, Key> = Type extends unknown ? (Key extends keyof Type ? Type[Key] : never) : never

/**
 * `Type`, or nothing, in the shape of `Given` and without what `Type` doesn't know, at any depth. All fields of the records
 * are optional, so that a misspelt one would pass for `Type` itself.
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
