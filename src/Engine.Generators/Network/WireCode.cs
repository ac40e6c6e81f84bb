/*
 * Builds the C# expressions by which generated code writes and reads one value; the other writers
 * of this namespace embed them in method bodies. Write and Read choose by type in matching steps:
 * enums become their underlying type, MethodOf names the method for simple values, and arrays,
 * engine objects and records follow. A new type or form must be handled on both sides, and in
 * SmallestSize if it can be an array element, or the reader loses its place in the message.
 */
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Network;

/// <summary>Generates the code that writes and reads a value of a type.</summary>
internal static class WireCode
{
    private const string Forms = "global::Engine.Network.RecordForms";
    private const string References = "global::Engine.Network.ObjectReferences";

    /// <summary>An expression that writes the value.</summary>
    public static string Write(ITypeSymbol type, string value, string writer, WireOptions options)
    {
        // The cast becomes part of the value expression and the method starts again with the
        // integer type. An enum based on byte thus ends as WriteByte with the value cast to byte.
        if (type is INamedTypeSymbol { EnumUnderlyingType: { } underlying })
            return Write(underlying, $"({underlying.Code()}){value}", writer, options);

        if (MethodOf(type, options) is { } method)
            return $"{writer}.Write{method.Name}({(method.Cast == null ? value : $"({method.Cast})({value})")})";

        if (type is IArrayTypeSymbol array)
        {
            // Sends the length without the elements, and -1 for null, so that null and an empty
            // array stay distinct on the wire.
            if (options.Form == WireFormChoice.CountOnly)
                return $"{writer}.WriteCount({value} == null ? -1 : {value}.Length)";

            // Byte arrays go out in one call. Other arrays pass a lambda for one element, built
            // with the same options, so an int array with the form Byte writes each element as one
            // byte.
            return array.ElementType.SpecialType == SpecialType.System_Byte
                ? $"{writer}.WriteBytesWithSize({value})"
                : $"{writer}.WriteArray({value}, static (w, v) => {Write(array.ElementType, "v", "w", options)})";
        }

        return type.DerivesFrom("Engine.SceneObject") || type.DerivesFrom("Engine.Component")
            ? $"{References}.WriteObject({writer}, {value})"
            : $"{Forms}.WriteRecord({writer}, {value})";
    }

    /// <summary>An expression that reads a value. For a type that is not nullable, a missing value becomes an empty one.</summary>
    public static string Read(ITypeSymbol type, string reader, WireOptions options)
    {
        if (type is INamedTypeSymbol { EnumUnderlyingType: { } underlying })
            return $"({type.Code()}){Read(underlying, reader, options)}";

        // A limit of zero or less means none: the null text vanishes from the interpolated call,
        // and the reader method is called without that argument.
        var limit = options.Limit > 0 ? options.Limit.ToString(System.Globalization.CultureInfo.InvariantCulture) : null;
        // Only a type declared as not nullable gets a replacement for null. Types from code
        // without nullable annotations count as nullable here.
        var isPresent = type.IsReferenceType && type.NullableAnnotation == NullableAnnotation.NotAnnotated;
        // Strings come before MethodOf, which also knows them but would produce a call without the
        // limit and without the replacement for null.
        if (type.SpecialType == SpecialType.System_String)
            return isPresent ? $"({reader}.ReadText({limit}) ?? \"\")" : $"{reader}.ReadText({limit})";

        // The cast leads back to the declared type: a char is written as ushort and read as a char
        // cast from ReadUInt16.
        if (MethodOf(type, options) is { } method)
            return (method.Cast == null ? "" : $"({type.Code()})") + $"{reader}.Read{method.Name}()";

        if (type is IArrayTypeSymbol array)
        {
            var element = array.ElementType.Code();
            var read = options.Form == WireFormChoice.CountOnly
                ? $"{Forms}.ReadEmptyArray<{element}>({reader}{(limit == null ? "" : ", " + limit)})"
                : array.ElementType.SpecialType == SpecialType.System_Byte
                    ? $"{reader}.ReadBytesWithSize({limit})"
                    : $"{reader}.ReadArray<{element}>(static r => {Read(array.ElementType, "r", options)}, {SmallestSize(array.ElementType, options)}{(limit == null ? "" : ", " + limit)})";
            return isPresent ? $"({read} ?? global::System.Array.Empty<{element}>())" : read;
        }

        // The two exact types have readers of their own and are tested before the general case of
        // components. The nullable annotation is removed because the type serves as a generic
        // argument.
        return type.Is("Engine.SceneObject") ? $"{References}.ReadSceneObject({reader})"
            : type.Is("Engine.Network.NetworkIdentity") ? $"{References}.ReadIdentity({reader})"
            : type.DerivesFrom("Engine.Component") ? $"{References}.ReadComponent<{type.WithNullableAnnotation(NullableAnnotation.None).Code()}>({reader})"
            : $"{Forms}.ReadRecord<{type.WithNullableAnnotation(NullableAnnotation.None).Code()}>({reader})";
    }

    /// <summary>A pair of static functions that write and read the items of lists and maps.</summary>
    public static string Codec(ITypeSymbol type, WireOptions options) =>
        $"new global::Engine.Network.WireCodec<{type.Code()}>(static (w, v) => {Write(type, "v", "w", options)}, static r => {Read(type, "r", options)})";

    /// <summary>The minimum size of a value in bytes, by which the reader rejects a count that exceeds the rest of the message.</summary>
    private static int SmallestSize(ITypeSymbol type, WireOptions options)
    {
        if (type is INamedTypeSymbol { EnumUnderlyingType: { } underlying })
            return SmallestSize(underlying, options);

        if (MethodOf(type, options) is { } method)
        {
            // Names that start with Packed fall to 1, as their length varies with the value. A
            // plain int is therefore counted as 1 byte, and as 4 only with the form Fixed.
            return method.Name switch
            {
                "Int16" or "UInt16" or "Text" => 2,
                "Int32" or "UInt32" or "Float" => 4,
                "Int64" or "UInt64" or "Double" or "Vector2" => 8,
                "Vector3" => 12,
                "Quaternion" => 16,
                _ => 1,
            };
        }

        // An array counts as 1 whatever its elements are, which also ends the recursion for a
        // record that holds an array of its own type.
        if (type is IArrayTypeSymbol || type.DerivesFrom("Engine.EngineObject"))
            return 1;

        // Adds up the sent fields: a Vector3 and a short in its usual form give 12 + 2 = 14. Types
        // without the attribute or without source here give 0, which claims no minimum.
        return type is INamedTypeSymbol record && record.FindAttribute(NetworkFacts.Wire) != null && record.DeclaringSyntaxReferences.Length > 0
            ? RecordFields.Of(record).Sum(static field => SmallestSize(field.Type, field.Options))
            : 0;
    }

    /// <summary>The reader's and writer's method for a simple value, and the type to cast to, if it differs.</summary>
    private static (string Name, string? Cast)? MethodOf(ITypeSymbol type, WireOptions options)
    {
        // The range of SpecialType from Char to UInt64 covers char and the integer types, but not
        // bool or the floating-point types. For these the forms Byte and Int16 override the
        // natural size, so the value must fit the smaller type.
        var isInteger = type.SpecialType is >= SpecialType.System_Char and <= SpecialType.System_UInt64;
        if (isInteger && options.Form == WireFormChoice.Byte)
            return ("Byte", "byte");

        if (isInteger && options.Form == WireFormChoice.Int16)
            return ("Int16", "short");

        // Integers of 32 and 64 bits are packed unless the form is Fixed. Those of 16 bits work
        // the other way round: they keep their fixed size unless the form is Packed, which widens
        // them to the 32-bit method.
        var packed = options.Form == WireFormChoice.Fixed ? "" : "Packed";
        switch (type.SpecialType)
        {
            case SpecialType.System_Boolean: return ("Bool", null);
            case SpecialType.System_Char: return ("UInt16", "ushort");
            case SpecialType.System_SByte: return ("SByte", null);
            case SpecialType.System_Byte: return ("Byte", null);
            case SpecialType.System_Int16: return options.Form == WireFormChoice.Packed ? ("PackedInt32", "int") : ("Int16", null);
            case SpecialType.System_UInt16: return options.Form == WireFormChoice.Packed ? ("PackedUInt32", "uint") : ("UInt16", null);
            case SpecialType.System_Int32: return (packed + "Int32", null);
            case SpecialType.System_UInt32: return (packed + "UInt32", null);
            case SpecialType.System_Int64: return (packed + "Int64", null);
            case SpecialType.System_UInt64: return (packed + "UInt64", null);
            case SpecialType.System_Single: return ("Float", null);
            case SpecialType.System_Double: return ("Double", null);
            case SpecialType.System_String: return ("Text", null);
        }

        // Null means that the type is not a simple value, and the callers go on to arrays, objects
        // and records.
        return type.Is("System.Numerics.Vector2") || type.Is("System.Numerics.Vector3") || type.Is("System.Numerics.Quaternion")
            ? (type.Name, null)
            : null;
    }
}
