using System.Collections.Concurrent;
using System.Reflection;

namespace Engine.Ui;

/// <summary>Describes how a class of canvas elements is written in content.</summary>
internal sealed class WidgetType
{
    private const string DefaultStyle = "default";
    private static readonly ConcurrentDictionary<Type, WidgetType> Known = new();

    private readonly WidgetAttribute? _mark;
    private readonly string _element;

    private WidgetType(Type type)
    {
        Type = type;
        _mark = type.GetCustomAttribute<WidgetAttribute>(inherit: true);
        _element = type.GetCustomAttribute<WidgetAttribute>(inherit: false)?.Element ?? type.Name;
        Value = _mark?.Value is { } name ? ContentTypes.Of(type)!.FindField(name) : null;
    }

    public Type Type { get; }

    /// <summary>The main field of the element, which is set if no field is named.</summary>
    public ContentField? Value { get; }

    public bool IsWhole => _mark is { IsWhole: true };

    public static WidgetType Of(Type type) => Known.GetOrAdd(type, static type => new WidgetType(type));

    /// <summary>The class of canvas elements that a name stands for; null if the name creates a component on the surrounding object.</summary>
    /// <param name="template">
    /// The template that is being read. Inside it, its own class creates a component, because a template cannot contain itself.
    /// </param>
    public static WidgetType? Find(string element, Bundle bundle, string template)
    {
        if (ContentTypes.Find(element) is not { Count: > 0 } named || named.Count(static type => typeof(Component).IsAssignableFrom(type.Type) && type.Create != null) != 1)
            return null;

        var type = Of(named.First(static type => typeof(Component).IsAssignableFrom(type.Type) && type.Create != null).Type);
        if (type.IsWhole || (type._mark == null && type.Type.Name == template.Split('.')[0]))
            return null;

        var isMarked = type._mark != null && (type._mark.Element == null || type._mark.Element == element);
        return isMarked || (type._mark == null && type.FindTemplate(null, bundle, "") != null) ? type : null;
    }

    /// <summary>Finds the template of a style: that of the class, or of its nearest base class that has one.</summary>
    /// <remarks>The default template has the name of the class, alone or with ".default".</remarks>
    /// <param name="style">The style's name; null for the default.</param>
    /// <param name="except">The template that is being read, which cannot be based on itself.</param>
    public string? FindTemplate(string? style, Bundle bundle, string except)
    {
        for (var level = Type; level != null && typeof(Component).IsAssignableFrom(level); level = level.BaseType)
        {
            var element = Of(level)._element;
            var name = $"{element}.{style ?? DefaultStyle}";
            if (name != except && bundle.Assets.Has(bundle, name))
                return name;

            if (style == null && element != except && level.IsSubclassOf(typeof(UiBehaviour)) && bundle.Assets.Has(bundle, element))
                return element;
        }

        return null;
    }
}
