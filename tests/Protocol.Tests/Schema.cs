using System.Reflection;
using Google.Protobuf.Reflection;
using Protos;

namespace Protocol.Tests;

/// <summary>The schema's files, messages and fields, as the generated classes describe them.</summary>
/// <remarks>The package "protos.own" is left out: only programs of the same version exchange or store it, so that it may change with the game.</remarks>
internal static class Schema
{
    public static IReadOnlyList<FileDescriptor> Files { get; } =
    [
        .. typeof(Reward).Assembly.GetExportedTypes()
            .Where(type => type.IsAbstract && type.IsSealed)
            .Select(type => type.GetProperty("Descriptor", BindingFlags.Public | BindingFlags.Static)?.GetValue(null))
            .OfType<FileDescriptor>()
            .Where(file => file.Package != "protos.own"),
    ];

    public static IReadOnlyList<MessageDescriptor> Messages { get; } =
        [.. Files.SelectMany(file => file.MessageTypes).SelectMany(WithNested)];

    public static IReadOnlyList<EnumDescriptor> Enums { get; } = [.. Files.SelectMany(file => file.EnumTypes)];

    public static IReadOnlyList<FieldDescriptor> Fields { get; } =
        [.. Messages.SelectMany(message => message.Fields.InDeclarationOrder())];

    public static MessageDescriptor Message(string name) => Messages.Single(message => message.Name == name);

    private static IEnumerable<MessageDescriptor> WithNested(MessageDescriptor message) =>
        message.NestedTypes.Where(nested => !nested.IsMapEntry).SelectMany(WithNested).Prepend(message);
}
