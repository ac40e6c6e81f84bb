using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Game.Platform.Reporting;

/// <summary>Finds attributes in the metadata of assemblies. Reflection would load all their types, which takes a fifth of the processor time of a start and 6 MB for as long as the program runs.</summary>
public static class AttributeTable
{
    /// <summary>The types of an assembly that carry an attribute, as metadata tokens, each with the attribute's first argument, which is a text.</summary>
    public static unsafe IReadOnlyList<(int Type, string Argument)> Find<TAttribute>(Assembly assembly)
        where TAttribute : Attribute
    {
        var found = new List<(int Type, string Argument)>();
        if (!assembly.TryGetRawMetadata(out var start, out var length))
            return found;

        var reader = new MetadataReader(start, length);
        foreach (var handle in reader.CustomAttributes)
        {
            var attribute = reader.GetCustomAttribute(handle);
            if (attribute.Parent.Kind != HandleKind.TypeDefinition || !IsOf(reader, attribute.Constructor, typeof(TAttribute)))
                continue;

            // Two bytes come before the arguments.
            var value = reader.GetBlobReader(attribute.Value);
            value.ReadUInt16();
            found.Add((MetadataTokens.GetToken(attribute.Parent), value.ReadSerializedString() ?? ""));
        }

        GC.KeepAlive(assembly);
        return found;
    }

    private static bool IsOf(MetadataReader reader, EntityHandle constructor, Type attribute)
    {
        var owner = constructor.Kind == HandleKind.MemberReference
            ? reader.GetMemberReference((MemberReferenceHandle)constructor).Parent
            : reader.GetMethodDefinition((MethodDefinitionHandle)constructor).GetDeclaringType();
        var (name, room) = owner.Kind switch
        {
            HandleKind.TypeReference => reader.GetTypeReference((TypeReferenceHandle)owner) is var type ? (type.Name, type.Namespace) : default,
            HandleKind.TypeDefinition => reader.GetTypeDefinition((TypeDefinitionHandle)owner) is var type ? (type.Name, type.Namespace) : default,
            _ => default,
        };
        return !name.IsNil && reader.StringComparer.Equals(name, attribute.Name) && reader.StringComparer.Equals(room, attribute.Namespace ?? "");
    }
}
