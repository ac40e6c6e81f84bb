namespace Engine;

public sealed partial class ContentReader
{
    /// <summary>Sets the fields of an object from what is left of an element's attributes and lower-case children.</summary>
    public void ReadFields(object target, ContentElement element) =>
        ReadFields(target, ContentTypes.Of(target.GetType()) ?? throw new ArgumentException($"{target.GetType()} is no content type.", nameof(target)), element);

    /// <param name="changed">Runs after each field that is set, for value types that must be written back.</param>
    internal void ReadFields(object target, ContentType type, ContentElement element, Action? changed = null)
    {
        foreach (var attribute in element.Attributes)
        {
            if (attribute.IsTaken)
                continue;

            attribute.IsTaken = true;
            ReadAttribute(target, type, attribute.Name, attribute, changed);
        }

        foreach (var child in element.Children)
        {
            if (child.IsTaken || child.NamesType)
                continue;

            child.IsTaken = true;
            if (FindField(type, child.Name, child.Line) is not { } field)
            {
                Skip(child);
                continue;
            }

            ReadElement(field.Type, field.Record, child, () => field.Get(target), value => Set(field, target, value, changed));
        }
    }

    /// <summary>A dotted name reaches into a nested record: main.duration="2".</summary>
    private void ReadAttribute(object target, ContentType type, string name, ContentAttribute attribute, Action? changed)
    {
        var dot = name.IndexOf('.');
        if (FindField(type, dot < 0 ? name : name[..dot], attribute.Line) is not { } field)
            return;

        if (dot < 0)
        {
            ReadText(field.Type, attribute.Value, attribute.Line, name, value => Set(field, target, value, changed), target as EngineObject);
            return;
        }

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

            Set(field, target, nested, changed);
        }

        Action? writeBack = field.Type.IsValueType ? () => Set(field, target, nested, changed) : changed;
        ReadAttribute(nested, ContentTypes.Of(nested.GetType()) ?? record(), name[(dot + 1)..], attribute, writeBack);
    }

    private void Set(ContentField field, object target, object? value, Action? changed)
    {
        field.Set(target, value);
        changed?.Invoke();
    }

    private ContentField? FindField(ContentType type, string name, int line)
    {
        if (type.FindField(name) is { } field)
            return field;

        var plain = ContentField.Plain(name);
        var near = type.FieldNames.MinBy(candidate => Distance(candidate, plain));
        Report(line, $"{type.Name} has no field \"{name}\"" + (near != null && Distance(near, plain) <= 2 ? $"; did you mean \"{near}\"?" : "."));
        return null;
    }

    /// <summary>Marks a whole element as read when one report about it is enough.</summary>
    private static void Skip(ContentElement element)
    {
        element.IsTaken = true;
        foreach (var attribute in element.Attributes)
            attribute.IsTaken = true;

        foreach (var child in element.Children)
            Skip(child);
    }

    /// <summary>How many letters must change to turn one word into the other.</summary>
    private static int Distance(string a, string b)
    {
        var row = new int[b.Length + 1];
        for (var j = 0; j <= b.Length; j++)
            row[j] = j;

        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var above = row[j];
                row[j] = Math.Min(Math.Min(above, row[j - 1]) + 1, corner + (a[i - 1] == b[j - 1] ? 0 : 1));
                corner = above;
            }
        }

        return row[b.Length];
    }
}
