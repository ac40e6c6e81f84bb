using System.Collections.Concurrent;

namespace Engine.Network;

/// <summary>Hashes of names that are the same in every process.</summary>
public static class StableHash
{
    private static readonly ConcurrentDictionary<Type, uint> OfTypes = new();
    private static readonly ConcurrentDictionary<uint, Type> Owners = new();

    /// <summary>The number by which a class or record is known on the wire; it fails when another type has the same.</summary>
    public static uint Of(Type type) => OfTypes.GetOrAdd(type, static key =>
    {
        var number = Of(NameOf(key));
        var owner = Owners.GetOrAdd(number, key);
        return owner == key
            ? number
            : throw new InvalidOperationException($"{key} and {owner} have the same number on the wire; rename one.");
    });

    /// <summary>A type's name without its namespace, so that moving it changes nothing for a peer.</summary>
    public static string NameOf(Type type)
    {
        var name = type.DeclaringType is { } outer ? $"{NameOf(outer)}.{type.Name}" : type.Name;
        return type.IsConstructedGenericType ? $"{name}<{string.Join(',', type.GetGenericArguments().Select(NameOf))}>" : name;
    }

    /// <summary>FNV-1a over the UTF-16 units; the compiler's generated calls use the same.</summary>
    public static uint Of(string text)
    {
        var hash = 2166136261u;
        foreach (var unit in text)
            hash = (hash ^ unit) * 16777619u;

        return hash;
    }
}
