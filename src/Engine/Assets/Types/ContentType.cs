namespace Engine;

/// <summary>A type that content can use: how to create it, its fields and its handlers.</summary>
public sealed class ContentType(Type type, ContentType? baseType, Func<object>? create)
{
    private readonly Dictionary<string, ContentField> _fields =
        baseType == null ? new(StringComparer.Ordinal) : new(baseType._fields, StringComparer.Ordinal);

    private readonly Dictionary<string, ContentHandler> _handlers =
        baseType == null ? new(StringComparer.Ordinal) : new(baseType._handlers, StringComparer.Ordinal);

    public Type Type => type;
    public string Name => type.Name;

    /// <summary>Creates an instance; null for an abstract type.</summary>
    public Func<object>? Create => create;

    /// <summary>The fields that the type itself declares.</summary>
    public ContentField[] Fields
    {
        get;
        init
        {
            field = value;
            for (var i = 0; i < value.Length; i++)
                Add(value[i], i);
        }
    } = [];

    /// <summary>The handlers that the type itself declares.</summary>
    public ContentHandler[] Handlers
    {
        get;
        init
        {
            field = value;
            for (var i = 0; i < value.Length; i++)
                Add(value[i], i);
        }
    } = [];

    /// <summary>The fields that receive the elements of the same names, inherited fields included.</summary>
    internal IReadOnlyList<ContentField> Parts => field ??= [.. _fields.Values.Where(static known => known.IsPart).Distinct()];

    public Func<object, int, object?>? Getter { get; init; }
    public Action<object, int, object?>? Setter { get; init; }
    public Action<object, int, object?>? Changer { get; init; }
    public Action<object, int, object?>? Caller { get; init; }

    /// <summary>Every name under which content may set a field, inherited ones included.</summary>
    public IReadOnlyCollection<string> FieldNames => _fields.Keys;

    public ContentField? FindField(string name) => _fields.GetValueOrDefault(name) ?? _fields.GetValueOrDefault(ContentField.Plain(name));

    public ContentHandler? FindHandler(string name) => _handlers.GetValueOrDefault(name);

    private void Add(ContentField field, int index)
    {
        field.Owner = this;
        field.Index = index;
        _fields[field.Name] = field;
        _fields[ContentField.Plain(field.Name)] = field;
        foreach (var alias in Names(field.Alias))
            _fields[alias] = field;
    }

    private void Add(ContentHandler handler, int index)
    {
        handler.Owner = this;
        handler.Index = index;
        _handlers[handler.Name] = handler;
        foreach (var alias in Names(handler.Alias))
            _handlers[alias] = handler;
    }

    private static string[] Names(string? aliases) => aliases?.Split(' ', StringSplitOptions.RemoveEmptyEntries) ?? [];
}
