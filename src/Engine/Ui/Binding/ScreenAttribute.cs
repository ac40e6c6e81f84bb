namespace Engine.Ui;

/// <summary>Marks a class that provides the values and handlers of a screen's template.</summary>
/// <param name="template">The template's name; by default that of the screen's view class.</param>
public sealed class ScreenAttribute(string? template = null) : ClassAttribute<object>
{
    /// <summary>The name of the template that belongs to the class.</summary>
    public string Template => template ?? ViewOf(Class)?.Name ?? Class.Name;

    /// <summary>The name of the template that belongs to a class.</summary>
    public static string TemplateOf(Type screen) =>
        Classes.With<ScreenAttribute>().FirstOrDefault(known => known.Class == screen)?.Template
        ?? throw new ArgumentException($"{screen.Name} is not marked with [Screen].", nameof(screen));

    /// <summary>The view component that is the type argument of a screen's base class.</summary>
    private static Type? ViewOf(Type screen)
    {
        for (var level = screen; level != null; level = level.BaseType)
        {
            if (level.IsGenericType && level.GenericTypeArguments.FirstOrDefault(static part => typeof(Component).IsAssignableFrom(part)) is { } view)
                return view;
        }

        return null;
    }
}

/// <summary>Finds the classes that belong to a template.</summary>
internal static class ScreenTypes
{
    private static (ClassList<ScreenAttribute> Screens, ILookup<string, Type> ByTemplate)? _known;

    /// <summary>The classes that use a template; few templates have more than one.</summary>
    public static Type[] Of(string template)
    {
        var screens = Classes.With<ScreenAttribute>();
        var known = _known;
        if (known == null || known.Value.Screens != screens)
            _known = known = (screens, screens.ToLookup(static screen => screen.Template, static screen => screen.Class));

        return [.. known.Value.ByTemplate[template]];
    }

    public static bool IsScreen(Type type) => type.IsDefined(typeof(ScreenAttribute), inherit: false);
}
