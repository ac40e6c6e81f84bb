namespace Engine;

/// <summary>A reference in an asset's field whose target is loaded when code first reads the field.</summary>
public sealed class LateReference
{
    private readonly AssetEntry _user;
    private readonly ContentField _field;
    private readonly string _text;
    private readonly int _line;

    internal LateReference(AssetEntry user, ContentField field, string text, int line)
    {
        (_user, _field, _text, _line) = (user, field, text, line);
        user.Unread.Add(this);
    }

    /// <summary>Loads the target into its field. Generated properties call this before they first return their value.</summary>
    public static void Follow(ref LateReference? reference, object owner)
    {
        if (reference is not { } late)
            return;

        reference = null;
        foreach (var problem in late.Read(value => late._field.Set(owner, value)).Where(static problem => !problem.IsConsequence))
            Log.Error(problem.ToString());
    }

    /// <summary>Loads the target and returns the problems found.</summary>
    internal List<ContentProblem> Read(Action<object?> assign)
    {
        var reader = new ContentReader(_user.Bundle, _user.Path) { Entry = _user };
        reader.ReadText(_field.Type, _text, _line, _field.Name, assign);
        return reader.Problems;
    }
}
