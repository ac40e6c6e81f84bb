namespace Game.Platform.Cheats;

/// <summary>An entry that shows a value.</summary>
public abstract class ValueEntry<T>(string name, Func<T> get, Action<T> set) : DebugEntry(name)
{
    private readonly Changes _changes = new();
    private T? _shown;

    public T Value
    {
        get
        {
            _changes.Read();
            return _shown = get();
        }
        set
        {
            if (FindListener())
                set(value);

            // The setter may have refused the value, so the field has to show the real one again.
            _changes.Raise();
        }
    }

    public override void Refresh()
    {
        base.Refresh();
        if (!EqualityComparer<T>.Default.Equals(_shown, get()))
            _changes.Raise();
    }
}

/// <summary>A value that can only be read.</summary>
public sealed class InformationEntry(string name, Func<string> get) : ValueEntry<string>(name, get, static _ => { });

public sealed class SwitchEntry(string name, Func<bool> get, Action<bool> set) : ValueEntry<bool>(name, get, set);

/// <summary>A choice between several options.</summary>
public sealed class ChoiceEntry(string name, string[] options, Func<string> get, Action<string> set) : ValueEntry<string>(name, get, set)
{
    public IReadOnlyList<string> Options => options;

    /// <summary>Returns the shown text of an option; by default its name.</summary>
    public Func<string, string> Describe { get; set; } = static option => option;

    /// <summary>Returns whether an option is unavailable now. Such options are skipped when stepping through them.</summary>
    public Func<string, bool> IsTaken { get; set; } = static _ => false;

    public string Text => Describe(Value);

    /// <summary>Steps to the next available option, and from the last to the first.</summary>
    public void Step(int way)
    {
        var start = Math.Max(0, Array.IndexOf(options, Value));
        var place = start;
        do
        {
            place = (place + way + options.Length) % options.Length;
        }
        while (place != start && IsTaken(options[place]));

        Value = options[place];
    }
}

/// <summary>An entry with a text field.</summary>
public interface IWrittenEntry
{
    /// <summary>Applies the text, even if it equals the present value.</summary>
    void Confirm();
}

/// <summary>A value that is typed, and applied when the player has finished typing.</summary>
public abstract partial class WrittenEntry<T>(string name, Func<T> get, Action<T> set) : ValueEntry<T>(name, get, set), IWrittenEntry
{
    private readonly Observable<string?> _draft = new();
    private bool _isConfirmed;

    public string Text
    {
        get => _draft.Value ?? Format(Value);
        set => _draft.Value = value;
    }

    /// <summary>Applies the text if it is valid.</summary>
    [Handler]
    public void Write(string text)
    {
        if ((_isConfirmed || text != Format(Value)) && TryRead(text, out var value))
            Value = value;

        (_isConfirmed, _draft.Value) = (false, null);
    }

    public void Confirm() => _isConfirmed = true;

    protected abstract string Format(T value);
    protected abstract bool TryRead(string text, out T value);
}

public sealed class TextEntry(string name, Func<string> get, Action<string> set) : WrittenEntry<string>(name, get, set)
{
    protected override string Format(string value) => value;

    protected override bool TryRead(string text, out string value)
    {
        value = text;
        return true;
    }
}
