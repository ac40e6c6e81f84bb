/*
 * Generates property bodies that record changes in dirty bits, the OnSerialize and OnDeserialize
 * overrides that send the properties, and the registration of synchronised objects. Each property
 * has one bit, numbered on from those of the base classes, and setter, writer and reader must
 * agree on it. Both overrides call the base first, so the state of base classes precedes that of
 * derived ones in the message. A class without synchronised properties gets no overrides and adds
 * nothing to the message.
 */
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Network;

/// <summary>Generates the synchronised properties of a component and the serialisation of its state.</summary>
internal static class SyncWriter
{
    public static void Write(StringBuilder code, INamedTypeSymbol type)
    {
        var properties = type.SyncProperties();
        // With two synchronised properties in the base classes, the first one here has index 2 and
        // so the bit 0x4UL. Starting at zero would let it share a bit with an inherited property.
        var first = type.BaseType.CountSyncProperties();
        for (var i = 0; i < properties.Length; i++)
            WriteProperty(code, properties[i], Bit(first + i));

        if (properties.Length > 0)
        {
            WriteSerialize(code, properties, first);
            WriteDeserialize(code, properties, first);
        }

        WriteObjects(code, type);
    }

    /// <summary>
    /// Index 5 gives 0x20UL. The mask keeps the shift within 64 bits, so index 64 gives 0x1UL
    /// again.
    /// </summary>
    private static string Bit(int index) => $"0x{1UL << (index & 63):x}UL";

    private static void WriteProperty(StringBuilder code, IPropertySymbol property, string bit)
    {
        code.Append($"{Declarations.ModifiersOf(property)} {property.Type.AnnotatedCode()} {property.Name}\n{{\n");
        if (property.GetMethod is { } getter)
            code.Append(Declarations.AccessorModifiersOf(getter)).Append("get => field;\n");

        if (property.SetMethod is { } setter)
        {
            // While StoresReceived is set, the setter only stores: a value from the network must
            // neither run the hook here nor be marked as a local change.
            code.Append(Declarations.AccessorModifiersOf(setter)).Append("set\n{\nif (StoresReceived)\n{\nfield = value;\nreturn;\n}\n");
            code.Append($"if (global::System.Collections.Generic.EqualityComparer<{property.Type.AnnotatedCode()}>.Default.Equals(field, value))\nreturn;\n");
            // The hook runs before the assignment, so it still sees the old value in the property
            // and gets the new one as its argument. When BeginHook returns false the hook is
            // skipped, but the value is still stored and marked. The finally block pairs EndHook
            // with BeginHook even if the hook throws.
            if (property.HookOf() is { } hook)
                code.Append($"if (BeginHook({bit}))\n{{\ntry\n{{\n{hook}(value);\n}}\nfinally\n{{\nEndHook({bit});\n}}\n}}\n");

            code.Append($"field = value;\nMarkDirty({bit});\n}}\n");
        }

        code.Append("}\n");
    }

    private static void WriteSerialize(StringBuilder code, IPropertySymbol[] properties, int first)
    {
        code.Append("public override bool OnSerialize(global::Engine.Network.NetworkWriter writer, bool forceAll)\n{\nvar changed = base.OnSerialize(writer, forceAll);\nif (forceAll)\n{\n");
        foreach (var property in properties)
            code.Append(WriteValue(property)).Append(";\n");

        // The full state above has no mask, since every property follows. A partial update sends
        // the mask first, which tells the reader which values to expect.
        code.Append("return true;\n}\nvar dirty = DirtyBits;\nwriter.WritePackedUInt64(dirty);\n");
        for (var i = 0; i < properties.Length; i++)
            code.Append($"if ((dirty & {Bit(first + i)}) != 0)\n{WriteValue(properties[i])};\n");

        code.Append("return changed || dirty != 0;\n}\n");
    }

    private static void WriteDeserialize(StringBuilder code, IPropertySymbol[] properties, int first)
    {
        code.Append("public override void OnDeserialize(global::Engine.Network.NetworkReader reader, bool initialState)\n{\nbase.OnDeserialize(reader, initialState);\n");
        // Initial state comes without a mask, so all bits count as set. The flag must therefore
        // match the sender's forceAll.
        code.Append("var dirty = initialState ? ulong.MaxValue : reader.ReadPackedUInt64();\n");
        for (var i = 0; i < properties.Length; i++)
        {
            code.Append($"if ((dirty & {Bit(first + i)}) != 0)\n{{\nvar received = {WireCode.Read(properties[i].Type, "reader", WireOptions.Of(properties[i]))};\n");
            // The value has already been read, and an exception from the hook is only logged, so
            // the property is still stored and the rest of the message is read from the right
            // position. Initial state does not run hooks.
            if (properties[i].HookOf() is { } hook)
                code.Append($"if (!initialState)\n{{\ntry\n{{\n{hook}(received);\n}}\ncatch (global::System.Exception exception)\n{{\nglobal::Engine.Log.Exception(exception);\n}}\n}}\n");

            // The assignment goes through the generated setter, whose StoresReceived branch serves
            // received values.
            code.Append($"BeginStore();\n{properties[i].Name} = received;\nEndStore();\n}}\n");
        }

        code.Append("}\n");
    }

    private static void WriteObjects(StringBuilder code, INamedTypeSymbol type)
    {
        var objects = type.GetMembers().OfType<IFieldSymbol>().Where(static field => field.IsSync()).ToArray();
        if (objects.Length == 0)
            return;

        code.Append("protected override void RegisterSyncObjects()\n{\nbase.RegisterSyncObjects();\n");
        foreach (var field in objects)
        {
            var arguments = ((INamedTypeSymbol)field.Type).TypeArguments;
            // Use supplies one codec per type argument, so a map gets one for keys and one for
            // values, both with the options of the field. It comes before the registration.
            if (field.Type.OriginalDefinition.Name is "SyncList" or "SyncMap")
                code.Append($"{field.Name}.Use({string.Join(", ", arguments.Select(argument => WireCode.Codec(argument, WireOptions.Of(field))))});\n");

            code.Append($"RegisterSyncObject({field.Name});\n");
        }

        code.Append("}\n");
    }

    private static string WriteValue(IPropertySymbol property) =>
        WireCode.Write(property.Type, property.Name, "writer", WireOptions.Of(property));
}
