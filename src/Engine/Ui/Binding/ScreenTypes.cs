using System.Collections.Concurrent;

namespace Engine.Ui;

/// <summary>Marks a class that holds the values and handlers of a screen's template.</summary>
/// <param name="template">The template's name; without one it is that of the screen's view class.</param>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ScreenAttribute(string? template = null) : Attribute
{
    public string? Template => template;
}

/// <summary>The screens of one assembly; the compiler writes the implementation.</summary>
public interface IScreenSource
{
    /// <summary>Adds the classes that show a template.</summary>
    void Find(string template, List<Type> into);
}

/// <summary>Which classes stand behind which templates.</summary>
public static class ScreenTypes
{
    private static readonly ConcurrentQueue<IScreenSource> Sources = new();
    private static readonly ConcurrentDictionary<string, Type[]> Known = new(StringComparer.Ordinal);

    /// <summary>Called by each assembly as it loads.</summary>
    public static void Add(IScreenSource source)
    {
        Sources.Enqueue(source);
        Known.Clear();
    }

    /// <summary>The classes that show a template; few templates have more than one.</summary>
    public static IReadOnlyList<Type> Of(string template) => Known.GetOrAdd(template, static key =>
    {
        var found = new List<Type>();
        foreach (var source in Sources)
            source.Find(key, found);

        return [.. found];
    });

    internal static bool IsScreen(Type type) => type.IsDefined(typeof(ScreenAttribute), inherit: true);
}
