using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>The types of one assembly that content can name; the source generator writes the implementation.</summary>
public interface IContentTypeSource
{
    /// <summary>Adds all types with a short name, or the type with a full name.</summary>
    void Find(string name, List<ContentType> into);
}

/// <summary>The fixed registry of all types that content can name. Content can create no other types.</summary>
public static class ContentTypes
{
    private static readonly ConcurrentQueue<IContentTypeSource> Sources = new();
    private static readonly ConcurrentDictionary<string, ContentType[]> Known = new(StringComparer.Ordinal);
    private static readonly ConcurrentDictionary<string, ContentType[]> Alike = new(StringComparer.Ordinal);

    /// <summary>
    /// Registers the types of an assembly that no code has used yet, and of the assemblies it references that belong to the engine or to
    /// its own family.
    /// </summary>
    /// <remarks>Assemblies belong to one family when their names are equal up to the first dot.</remarks>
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
        Alike.Clear();
    }

    /// <summary>All types with a short name, or the type with a full name. Namespaces may share a short name.</summary>
    public static IReadOnlyList<ContentType> Find(string name) => Known.GetOrAdd(name, static key =>
    {
        var found = new List<ContentType>();
        foreach (var source in Sources)
            source.Find(key, found);

        return [.. found];
    });

    /// <summary>The names of all fitting types that content can create and that resemble a misspelt name.</summary>
    /// <remarks>The search loads every type of the program, which then stay in memory.</remarks>
    internal static IEnumerable<string> NamesLike(string name, Func<ContentType, bool> fits) =>
        Alike.GetOrAdd(name, static key =>
        [
            .. from source in Sources
               from type in source.GetType().Assembly.GetTypes()
               where Spelling.IsNear(type.Name, key)
               from found in Find(type.Name)
               where found.Create != null
               select found,
        ]).Where(fits).Select(static type => type.Type.Name);

    /// <summary>The registered facts about a class, or about its nearest registered base class.</summary>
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
