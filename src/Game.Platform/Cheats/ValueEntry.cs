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

            // What did not become what was asked for has to show as it is.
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

/// <summary>Tells something that cannot be changed.</summary>
public sealed class InformationEntry(string name, Func<string> get) : ValueEntry<string>(name, get, static _ => { });

public sealed class SwitchEntry(string name, Func<bool> get, Action<bool> set) : ValueEntry<bool>(name, get, set);

/// <summary>One of several names.</summary>
public sealed class ChoiceEntry(string name, string[] options, Func<string> get, Action<string> set) : ValueEntry<string>(name, get, set)
{
    public IReadOnlyList<string> Options => options;

    /// <summary>What the console writes for an option, if not its name.</summary>
    public Func<string, string> Describe { get; set; } = static option => option;

    /// <summary>Options that cannot be had now, and are left out on the way to the next one.</summary>
    public Func<string, bool> IsTaken { get; set; } = static _ => false;

    public string Text => Describe(Value);

    /// <summary>Goes on to another one, and from the last to the first.</summary>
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

/// <summary>An entry into which somebody writes.</summary>
public interface IWrittenEntry
{
    /// <summary>The text is meant, even if it says what was there before.</summary>
    void Confirm();
}

/// <summary>A value that is written with the keyboard, and holds when that is done.</summary>
public abstract partial class WrittenEntry<T>(string name, Func<T> get, Action<T> set) : ValueEntry<T>(name, get, set), IWrittenEntry
{
    private readonly Observable<string?> _draft = new();
    private bool _isConfirmed;

    public string Text
    {
        get => _draft.Value ?? Format(Value);
        set => _draft.Value = value;
    }

    /// <summary>Takes the text if it makes sense.</summary>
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
