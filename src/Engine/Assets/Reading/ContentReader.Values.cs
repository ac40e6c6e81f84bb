namespace Engine;

public sealed partial class ContentReader
{
    /// <summary>Reads a value from an attribute's text. For a reference, the assignment may happen later.</summary>
    internal void ReadText(Type type, string text, int line, string name, Action<object?> assign)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (IsCollection(type))
            ReadInlineCollection(type, text, line, name, assign);
        else if (typeof(WiredEvent).IsAssignableFrom(type))
            ReadEvent((WiredEvent)Activator.CreateInstance(type)!, text, line, assign);
        else if (IsReference(type) || (text.StartsWith('#') && !type.IsValueType && !ValueText.CanRead(type)))
            ReadReference(type, text, line, name, assign);
        else if (ValueText.TryRead(type, text, out var value))
            assign(value);
        else if (ValueText.CanRead(type))
            Report(line, $"{name}: {ValueText.Refuse(type, text)}");
        else
            Report(line, $"{name}: a {type.Name} is written as an element, not as an attribute.");
    }

    /// <summary>Reads a value from the element of a field or of a list item.</summary>
    private void ReadElement(Type type, Func<ContentType>? record, ContentElement element, Func<object?> existing, Action<object?> assign)
    {
        var isText = element.Children.Count == 0 && element.Text.Length > 0;
        if (!isText && element.Children.Count == 0 && element.Attributes.Count(static attribute => !attribute.IsTaken) == 1 && record == null && element.TakeAttribute("value") is { } value)
            ReadText(type, value.Value, value.Line, element.Name, assign);
        else if (isText)
            ReadText(type, element.Text, element.Line, element.Name, assign);
        else if (IsMap(type))
            ReadMap(type, record, element, assign);
        else if (IsCollection(type))
            ReadList(type, record, element, assign);
        else
            ReadRecord(type, record, element, existing, assign);
    }

    private void ReadRecord(Type type, Func<ContentType>? record, ContentElement element, Func<object?> existing, Action<object?> assign)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (element.Children is [{ NamesType: true } named] && element.Attributes.TrueForAll(static attribute => attribute.IsTaken))
        {
            ReadNamedRecord(type, named, assign);
            return;
        }

        // The generated facts about a field of a generic class do not include its record type.
        if (record == null && ContentTypes.Of(type) is { } own && own.Type == type)
            record = () => own;

        var made = existing() ?? record?.Invoke().Create?.Invoke();
        var facts = made == null ? null : ContentTypes.Of(made.GetType()) ?? record?.Invoke();
        if (made == null || facts == null)
        {
            Report(element.Line, record == null ? $"{element.Name}: content cannot write a {type.Name} like this." : $"{element.Name}: name the kind of {type.Name} in an element of its own.");
            Skip(element);
            return;
        }

        FillRecord(made, facts, element, assign);
    }

    /// <summary>Reads a record from an element that names its type, for lists and fields of a base type.</summary>
    private void ReadNamedRecord(Type wanted, ContentElement element, Action<object?> assign)
    {
        element.IsTaken = true;
        if (FindType(element, type => wanted.IsAssignableFrom(type.Type) && !typeof(EngineObject).IsAssignableFrom(type.Type), $"a {wanted.Name}") is { } found)
            FillRecord(found.Create!(), found, element, assign);
        else
            Skip(element);
    }

    private void FillRecord(object made, ContentType facts, ContentElement element, Action<object?> assign)
    {
        // In a record with an "id" field, the attribute "id" sets that field.
        if (facts.FindField("id") == null)
            Identify(element, made);

        var isValue = made.GetType().IsValueType;
        var isSet = false;
        ReadFields(made, facts, element, isValue ? () => { if (isSet) assign(made); } : null);
        assign(made);
        isSet = true;
    }

    /// <summary>The registered type of an element's name that fits; an error when there is none or more than one.</summary>
    /// <param name="others">Further names that the element could have, for the hint about a misspelt one.</param>
    internal ContentType? FindType(ContentElement element, Func<ContentType, bool> fits, string wanted, IEnumerable<string>? others = null)
    {
        var named = ContentTypes.Find(element.Name);
        var fitting = named.Where(type => type.Create != null && fits(type)).ToArray();
        if (fitting.Length == 1)
            return fitting[0];

        Report(element.Line, fitting.Length > 1
            ? $"<{element.Name}> is ambiguous: {string.Join(", ", fitting.Select(static type => type.Type.FullName))}."
            : named.Count > 0 ? $"<{element.Name}> is not {wanted}." : $"Unknown element <{element.Name}>{Spelling.Hint(element.Name, ContentTypes.NamesLike(element.Name, fits).Concat(others ?? []))}");
        return null;
    }
}
