using System.ComponentModel;

namespace Engine;

/// <summary>The registered classes of one assembly; the source generator writes the implementation.</summary>
[EditorBrowsable(EditorBrowsableState.Never)]
public interface IClassSource
{
    void Find(Type attribute, List<ClassAttribute> into);
}

/// <summary>Finds classes by the attributes that they carry, so that no central list has to name them.</summary>
public static class Classes
{
    private static readonly Lock Changing = new();
    private static IClassSource[] _sources = [];

    /// <summary>Called by each assembly as it loads.</summary>
    public static void Add(IClassSource source)
    {
        lock (Changing)
            _sources = [.. _sources, source];
    }

    /// <summary>The attributes of all classes that carry one of this type, in the order of the classes' names.</summary>
    public static ClassList<TAttribute> With<TAttribute>() where TAttribute : ClassAttribute
    {
        var known = Known<TAttribute>.List;
        return known != null && known.Sources == _sources ? known : Known<TAttribute>.List = Collect<TAttribute>(_sources);
    }

    private static ClassList<TAttribute> Collect<TAttribute>(IClassSource[] sources) where TAttribute : ClassAttribute
    {
        var found = new List<ClassAttribute>();
        foreach (var source in sources)
            source.Find(typeof(TAttribute), found);

        foreach (var same in found.Where(static one => one is IKeyed).GroupBy(static one => (Attribute: one.GetType(), ((IKeyed)one).Key)))
        {
            if (same.Skip(1).FirstOrDefault() is { } second)
                throw new InvalidOperationException($"{same.First().Class} and {second.Class} both carry {same.Key.Attribute.Name} with {same.Key.Key}.");
        }

        return new ClassList<TAttribute>(sources, [.. found.Cast<TAttribute>().OrderBy(static one => one.Class.FullName, StringComparer.Ordinal)]);
    }

    private static class Known<TAttribute> where TAttribute : ClassAttribute
    {
        public static ClassList<TAttribute>? List;
    }
}
