/*
 * Sets the fields of an object from the attributes of an element and from its children that do not
 * name a type. Each one is marked as taken, looked up with FindField and converted by ReadText or
 * ReadElement, which hand the value to Set at once or, for references, possibly later. Set then
 * runs the changed callback, through which a modified struct is written back into its holder.
 * Meanwhile _owner names the engine object being filled, and OwnerScope restores the previous one
 * at the end.
 */
namespace Engine;

public sealed partial class ContentReader
{
    /// <summary>
    /// ReadEvent copies this while reading, because its calls are wired later, when the field has
    /// changed again.
    /// </summary>
    private EngineObject? _owner;

    /// <summary>Sets the fields of an object from the unread attributes and lower-case children of an element.</summary>
    public void ReadFields(object target, ContentElement element) =>
        ReadFields(target, ContentTypes.Of(target.GetType()) ?? throw new ArgumentException($"{target.GetType()} is no content type.", nameof(target)), element);

    /// <summary>Sets the fields that the type has and leaves all other attributes unread, for another loader.</summary>
    public void ReadKnownFields(object target, ContentElement element)
    {
        var type = ContentTypes.Of(target.GetType())!;
        // A record that is no engine object keeps the owner around it, so its events look for
        // handlers there.
        using var owner = new OwnerScope(this, target as EngineObject ?? _owner);
        foreach (var attribute in element.Attributes)
        {
            var dot = attribute.Name.IndexOf('.');
            // Asks the type directly, since the reader's own FindField would report an unknown
            // name. For "main.duration" just "main" is checked here; a wrong "duration" is
            // reported by ReadAttribute.
            if (attribute.IsTaken || type.FindField(dot < 0 ? attribute.Name : attribute.Name[..dot]) == null)
                continue;

            attribute.IsTaken = true;
            ReadAttribute(target, type, attribute.Name, attribute, changed: null);
        }
    }

    /// <param name="changed">Runs after each field that is set, for value types that must be written back.</param>
    internal void ReadFields(object target, ContentType type, ContentElement element, Action? changed = null)
    {
        using var owner = new OwnerScope(this, target as EngineObject ?? _owner);
        foreach (var attribute in element.Attributes)
        {
            if (attribute.IsTaken)
                continue;

            attribute.IsTaken = true;
            ReadAttribute(target, type, attribute.Name, attribute, changed);
        }

        foreach (var child in element.Children)
        {
            // Children that name a type are left unread here; for scene objects and components,
            // ReadChildren builds them.
            if (child.IsTaken || child.NamesType)
                continue;

            child.IsTaken = true;
            // A field left out for its presentation is skipped without a report, with all its
            // contents, so that Finish does not complain about them.
            if (FindField(type, child.Name, child.Line) is not { } field || IsLeftOut(field))
            {
                Skip(child);
                continue;
            }

            // The current value is passed along so that an existing record is filled in place and
            // keeps the fields that the element does not mention.
            ReadElement(field.Type, field.Record, child, () => field.Get(target), value => Set(field, target, value, child.Line, changed));
        }
    }

    /// <summary>A dotted name reaches into a nested record: main.duration="2".</summary>
    private void ReadAttribute(object target, ContentType type, string name, ContentAttribute attribute, Action? changed)
    {
        var dot = name.IndexOf('.');
        if (FindField(type, dot < 0 ? name : name[..dot], attribute.Line) is not { } field || IsLeftOut(field))
            return;

        if (dot < 0)
        {
            // When Bind returns true, the attribute is done and its text is not read as a value.
            if (target is Component && Bind(target, field, attribute))
                return;

            if (field.IsLate && Entry != null && Bundle.Assets.LoadsLate && attribute.Value.AsSpan().TrimStart().StartsWith('@'))
                Set(field, target, new LateReference(Entry, field, attribute.Value.Trim(), attribute.Line), attribute.Line, changed);
            else
                ReadText(field.Type, attribute.Value, attribute.Line, name, value => Set(field, target, value, attribute.Line, changed));

            return;
        }

        // For a collection, Record describes the items, and a dotted name cannot say which item it
        // means.
        if (field.Record is not { } record || IsCollection(field.Type))
        {
            Report(attribute.Line, $"{field.Name} of {type.Name} holds no record that \"{name}\" could reach into.");
            return;
        }

        var nested = field.Get(target);
        if (nested == null)
        {
            nested = record().Create?.Invoke();
            if (nested == null)
            {
                Report(attribute.Line, $"{field.Name} of {type.Name} is still empty.");
                return;
            }

            Set(field, target, nested, attribute.Line, changed);
        }

        // Get returns a boxed copy of a struct, so a change to it is lost until it is set again.
        // With structs a and b, "a.b.c" sets c in the copy of b, then b in the copy of a, then a
        // in the target. A class needs no copy back and passes the outer callback on.
        Action? writeBack = field.Type.IsValueType ? () => Set(field, target, nested, attribute.Line, changed) : changed;
        // The type of the actual object comes first, as it may be derived from the declared one
        // and have more fields.
        ReadAttribute(nested, ContentTypes.Of(nested.GetType()) ?? record(), name[(dot + 1)..], attribute, writeBack);
    }

    private static bool IsLeftOut(ContentField field) => field.IsPresentation && Runtime.Current.Options.SkipsPresentation;

    private void Set(ContentField field, object target, object? value, int line, Action? changed)
    {
        // A value below 0 is stored first and then reported. Argument and invalid-operation
        // exceptions from a setter or a write-back become problems of this line, also for late
        // references; other exceptions pass through.
        try
        {
            field.Set(target, value);
            changed?.Invoke();
            if (field.IsTooSmall(target, value))
                Report(line, $"{ContentField.Plain(field.Name)} cannot be below 0.");
        }
        catch (Exception exception) when (exception is ArgumentException or InvalidOperationException)
        {
            Report(line, $"{field.Name}: {exception.Message}");
        }
    }

    private ContentField? FindField(ContentType type, string name, int line)
    {
        if (type.FindField(name) is { } field)
            return field;

        Report(line, $"{type.Name} has no field \"{name}\"{Spelling.Hint(ContentField.Plain(name), type.FieldNames)}");
        return null;
    }

    /// <summary>Remembers the object whose fields are being read, on which events look for their handlers.</summary>
    private readonly struct OwnerScope : IDisposable
    {
        private readonly ContentReader _reader;
        private readonly EngineObject? _before;

        public OwnerScope(ContentReader reader, EngineObject? owner)
        {
            _reader = reader;
            // Saved before it is overwritten, so nested scopes must end in reverse order, as using
            // declarations do.
            _before = reader._owner;
            reader._owner = owner;
        }

        public void Dispose() => _reader._owner = _before;
    }

    /// <summary>Marks a whole element as read, so that one mistake gives only one report.</summary>
    private static void Skip(ContentElement element)
    {
        // ReportRest goes down into taken elements, so marking the element alone would still
        // report its attributes and children.
        element.IsTaken = true;
        foreach (var attribute in element.Attributes)
            attribute.IsTaken = true;

        foreach (var child in element.Children)
            Skip(child);
    }
}
