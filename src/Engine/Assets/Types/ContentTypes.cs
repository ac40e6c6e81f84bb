using System.Collections.Concurrent;

namespace Engine;

/// <summary>The types of one assembly that content can name; the compiler writes the implementation.</summary>
public interface IContentTypeSource
{
    /// <summary>Adds the types of a short name, or the one of a full name.</summary>
    void Find(string name, List<ContentType> into);
}

/// <summary>The fixed registry of all types that content can name. Nothing outside of it is ever created from content.</summary>
public static class ContentTypes
{
    private static readonly ConcurrentQueue<IContentTypeSource> Sources = new();
    private static readonly ConcurrentDictionary<string, ContentType[]> Known = new(StringComparer.Ordinal);

    /// <summary>Called by each assembly as it loads.</summary>
    public static void Add(IContentTypeSource source)
    {
        Sources.Enqueue(source);
        Known.Clear();
    }

    /// <summary>All types of a short name, or the one of a full name; several when namespaces share a name.</summary>
    public static IReadOnlyList<ContentType> Find(string name) => Known.GetOrAdd(name, static key =>
    {
        var found = new List<ContentType>();
        foreach (var source in Sources)
            source.Find(key, found);

        return [.. found];
    });

    /// <summary>The content type of a class, if content can name it.</summary>
    public static ContentType? Of(Type type) => Find(type.Name).FirstOrDefault(found => found.Type == type);
}
