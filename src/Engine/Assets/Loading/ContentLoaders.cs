namespace Engine;

/// <summary>The loaders and builders of all assemblies, by the elements and extensions that they handle.</summary>
public static class ContentLoaders
{
    private static Table _table = new([]);

    private static Table Current
    {
        get
        {
            var known = _table;
            var classes = Classes.With<ContentLoaderAttribute>();
            return ReferenceEquals(known.Classes, classes) ? known : _table = new Table(classes);
        }
    }

    /// <summary>An object that is replaced when an assembly adds loaders.</summary>
    internal static object Version => Current;

    public static T? Find<T>(string key) where T : class
    {
        foreach (var loader in Current.ByKey[key])
        {
            if (loader is T found)
                return found;
        }

        return null;
    }

    /// <summary>The elements or extensions that loaders of a kind handle.</summary>
    public static IEnumerable<string> KeysOf<T>() where T : class => Current.ByKey.Where(static loaders => loaders.OfType<T>().Any()).Select(static loaders => loaders.Key);

    /// <summary>All loaders that also implement another interface.</summary>
    public static IEnumerable<T> All<T>() where T : class => Current.ByKey.SelectMany(static loaders => loaders).OfType<T>().Distinct();

    private sealed class Table(IReadOnlyList<ContentLoaderAttribute> classes)
    {
        public IReadOnlyList<ContentLoaderAttribute> Classes => classes;

        public ILookup<string, object> ByKey { get; } = classes
            .Select(static found => (found.Keys, Loader: found.Create()))
            .SelectMany(static found => found.Keys.Select(key => (Key: key, found.Loader)))
            .ToLookup(static entry => entry.Key, static entry => entry.Loader, StringComparer.Ordinal);
    }
}
