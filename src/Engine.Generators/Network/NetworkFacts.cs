using System;
using System.Collections.Generic;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Engine.Generators.Network;

/// <summary>The names of the network library's types, and the members that its attributes mark.</summary>
internal static class NetworkFacts
{
    public const string Wire = "Engine.Network.WireAttribute";
    public const string Sync = "Engine.Network.SyncAttribute";
    public const string ServerCall = "Engine.Network.ServerCallAttribute";
    public const string ClientCall = "Engine.Network.ClientCallAttribute";
    public const string TargetCall = "Engine.Network.TargetCallAttribute";
    public const string Connection = "Engine.Network.NetworkConnection";

    private const string FieldCount = "Engine.Network.SyncFieldCountAttribute";

    /// <summary>Synchronised properties and objects, and remote calls, in the order of their declaration.</summary>
    public static IEnumerable<ISymbol> NetworkMembers(this INamedTypeSymbol type) =>
        type.GetMembers().Where(static member => member.IsSync() || member is IMethodSymbol method && method.CallKind() != null);

    public static bool IsSync(this ISymbol member) => member is IPropertySymbol or IFieldSymbol && member.FindAttribute(Sync) != null;

    public static IPropertySymbol[] SyncProperties(this INamedTypeSymbol type) =>
        [.. type.GetMembers().OfType<IPropertySymbol>().Where(static member => member.IsSync())];

    /// <summary>The kind of a remote call: Server, Client or Target; null for an ordinary method.</summary>
    public static string? CallKind(this IMethodSymbol method)
    {
        if (method.GetAttributes().Length == 0)
            return null;

        return method.FindAttribute(ServerCall) != null ? "Server"
            : method.FindAttribute(ClientCall) != null ? "Client"
            : method.FindAttribute(TargetCall) != null ? "Target"
            : null;
    }

    public static int ChannelOf(this IMethodSymbol call) => call.CallArgument("Channel") as int? ?? 0;

    public static bool IsForViewers(this IMethodSymbol call) => call.CallArgument("IsForViewers") is true;

    /// <summary>The name of the call that ends a lasting call; null for other calls.</summary>
    public static string? EndOf(this IMethodSymbol call) => call.CallArgument("LastsUntil") as string;

    private static object? CallArgument(this IMethodSymbol call, string name) =>
        call.GetAttributes().First(static attribute => attribute.AttributeClass!.BaseType.Is("Engine.Network.RemoteCallAttribute"))
            .NamedArguments.FirstOrDefault(pair => pair.Key == name).Value.Value;

    /// <summary>
    /// The number of change bits of a class including its base classes. Classes of other assemblies state their number, because their
    /// private properties may be invisible here.
    /// </summary>
    public static int CountSyncProperties(this INamedTypeSymbol? type)
    {
        if (type == null || type.SpecialType == SpecialType.System_Object)
            return 0;

        return type.DeclaringSyntaxReferences.Length > 0
            ? type.SyncProperties().Length + CountSyncProperties(type.BaseType)
            : type.FindAttribute(FieldCount) is { } count ? (int)count.ConstructorArguments[0].Value! : CountSyncProperties(type.BaseType);
    }

    /// <summary>The method that receives a property's new value.</summary>
    public static string? HookOf(this IPropertySymbol property)
    {
        if (property.FindAttribute(Sync)!.Text("Hook") is { } named)
            return named;

        var usual = "On" + property.Name + "Changing";
        return property.ContainingType.GetMembers(usual).Any(static member => member is IMethodSymbol { Parameters.Length: 1 }) ? usual : null;
    }

    /// <summary>
    /// Whether the type is identified by a hash of its name on the wire: components that are spawned and records that are sent.
    /// </summary>
    public static bool HasWireName(this INamedTypeSymbol type) =>
        type.TypeKind is TypeKind.Class or TypeKind.Struct
        && (type.FindAttribute(Wire) != null || type.DerivesFrom("Engine.Network.NetworkBehaviour")
            || type.AllInterfaces.Any(static candidate => candidate.Name == "IWireRecord"));

    /// <summary>A type's name without its namespace, exactly as the running program computes it.</summary>
    public static string WireName(this INamedTypeSymbol type) =>
        type.ContainingType is { } outer ? outer.WireName() + "." + type.MetadataName : type.MetadataName;

    /// <summary>FNV-1a over the UTF-16 units, exactly as the running program computes it.</summary>
    public static uint Hash(string text)
    {
        var hash = 2166136261u;
        foreach (var unit in text)
            hash = unchecked((hash ^ unit) * 16777619u);

        return hash;
    }
}
