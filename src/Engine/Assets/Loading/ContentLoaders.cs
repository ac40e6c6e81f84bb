using System.Collections.Concurrent;

namespace Engine;

/// <summary>The loaders and builders of all assemblies, by what they take care of.</summary>
public static class ContentLoaders
{
    private static readonly ConcurrentDictionary<string, object[]> Known = new(StringComparer.Ordinal);

    public static T? Find<T>(string key) where T : class
    {
        foreach (var loader in Known.GetOrAdd(key, ContentTypes.CreateLoaders))
        {
            if (loader is T found)
                return found;
        }

        return null;
    }

    internal static void Forget() => Known.Clear();
}
