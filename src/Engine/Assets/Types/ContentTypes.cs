using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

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

    /// <summary>Takes in the types of an assembly that no code has used yet, and of the engine's and its own family's that it builds on.</summary>
    /// <remarks>Assemblies are one family when their names begin alike, up to the first dot.</remarks>
    public static void Include(Assembly assembly)
    {
        var family = assembly.GetName().Name!.Split('.')[0] + ".";
        foreach (var name in assembly.GetReferencedAssemblies())
        {
            if (name.Name!.StartsWith(family, StringComparison.Ordinal) || name.Name.StartsWith("Engine.", StringComparison.Ordinal))
                Include(Assembly.Load(name));
        }

        RuntimeHelpers.RunModuleConstructor(assembly.ManifestModule.ModuleHandle);
    }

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

    /// <summary>The names of all types that content can create and that fit, for who has mistyped one.</summary>
    /// <remarks>It loads every type of the program, for good.</remarks>
    internal static IEnumerable<string> NamesLike(string name, Func<ContentType, bool> fits) =>
        from source in Sources
        from type in source.GetType().Assembly.GetTypes()
        where Spelling.IsNear(type.Name, name) && Find(type.Name).Any(found => found.Create != null && fits(found))
        select type.Name;

    /// <summary>What content may do with objects of a class: its own facts, or those of the nearest class above that has some.</summary>
    public static ContentType? Of(Type? type)
    {
        for (; type != null && type != typeof(object); type = type.BaseType)
        {
            foreach (var found in Find(type.Name))
            {
                if (found.Type == type)
                    return found;
            }
        }

        return null;
    }
}
