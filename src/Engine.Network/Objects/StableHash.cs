using System.Collections.Concurrent;

namespace Engine.Network;

/// <summary>Numbers for names that are the same in every process.</summary>
internal static class StableHash
{
    private static readonly ConcurrentDictionary<Type, uint> OfTypes = new();

    public static uint Of(Type type) => OfTypes.GetOrAdd(type, static key => Of(key.FullName!));

    /// <summary>FNV-1a over the UTF-16 units; the compiler's generated calls use the same.</summary>
    public static uint Of(string text)
    {
        var hash = 2166136261u;
        foreach (var unit in text)
            hash = (hash ^ unit) * 16777619u;

        return hash;
    }
}
