using System.Collections.Concurrent;

namespace Engine.Network;

/// <summary>Hashes of names that are the same in every process.</summary>
public static class StableHash
{
    private static readonly ConcurrentDictionary<Type, uint> OfTypes = new();
    private static readonly ConcurrentDictionary<uint, Type> Owners = new();

    /// <summary>The hash that identifies a class or record in messages; throws if another type has the same hash.</summary>
    public static uint Of(Type type) => OfTypes.GetOrAdd(type, static key =>
    {
        var number = Of(NameOf(key));
        var owner = Owners.GetOrAdd(number, key);
        return owner == key
            ? number
            : throw new InvalidOperationException($"{key} and {owner} have the same number on the wire; rename one.");
    });

    /// <summary>A type's name without its namespace, so that types can be moved without breaking compatibility.</summary>
    public static string NameOf(Type type)
    {
        var name = type.DeclaringType is { } outer ? $"{NameOf(outer)}.{type.Name}" : type.Name;
        return type.IsConstructedGenericType ? $"{name}<{string.Join(',', type.GetGenericArguments().Select(NameOf))}>" : name;
    }

    /// <summary>FNV-1a over the UTF-16 units; generated code contains hashes that were computed in the same way.</summary>
    public static uint Of(string text)
    {
        var hash = 2166136261u;
        foreach (var unit in text)
            hash = (hash ^ unit) * 16777619u;

        return hash;
    }
}
