namespace Engine;

/// <summary>The loaders and builders of all assemblies, by what they take care of.</summary>
public static class ContentLoaders
{
    private static Table _table = new([]);

    public static T? Find<T>(string key) where T : class
    {
        var known = _table;
        var classes = Classes.With<ContentLoaderAttribute>();
        if (!ReferenceEquals(known.Classes, classes))
            _table = known = new Table(classes);

        foreach (var loader in known.ByKey[key])
        {
            if (loader is T found)
                return found;
        }

        return null;
    }

    private sealed class Table(IReadOnlyList<ContentLoaderAttribute> classes)
    {
        public IReadOnlyList<ContentLoaderAttribute> Classes => classes;

        public ILookup<string, object> ByKey { get; } = classes
            .Select(static found => (found.Keys, Loader: found.Create()))
            .SelectMany(static found => found.Keys.Select(key => (Key: key, found.Loader)))
            .ToLookup(static entry => entry.Key, static entry => entry.Loader, StringComparer.Ordinal);
    }
}
