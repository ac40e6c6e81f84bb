using System.Text.RegularExpressions;

namespace Game.Platform.Cheats;

/// <summary>One line of the debug console. While it shows, it looks for changes by itself, so that nobody has to tell of them.</summary>
/// <param name="name">What code calls it.</param>
public abstract partial class DebugEntry(string name)
{
    public const string DefaultCategory = "Default";

    private readonly Changes _changes = new();
    private bool _wasHeard;

    public string Name => name;

    /// <summary>What the console calls it.</summary>
    public string Label { get; set; } = WordEnd.Replace(name, " ");

    public string Category { get; set; } = DefaultCategory;

    /// <summary>Lower ones come first in their category.</summary>
    public int Sort { get; set; }

    public string Description { get; set; } = "";

    /// <summary>Tells whether anybody cares just now; always, unless set.</summary>
    public Func<bool> FindListener { get; set; } = static () => true;

    /// <summary>Somebody cares. Else the entry is grey.</summary>
    public bool IsHeard
    {
        get
        {
            _changes.Read();
            return _wasHeard = FindListener();
        }
    }

    /// <summary>The keyboard is at this entry.</summary>
    [Bind] public partial bool IsChosen { get; set; }

    /// <summary>Looks whether something has changed that can be seen.</summary>
    public virtual void Refresh()
    {
        if (_wasHeard != FindListener())
            _changes.Raise();
    }

    [GeneratedRegex("(?<=[a-z])(?=[A-Z0-9])|(?<=[A-Z0-9])(?=[A-Z][a-z])")]
    private static partial Regex WordEnd { get; }
}

/// <summary>Tells where the entries below it are from.</summary>
public sealed class HeadingEntry(string name) : DebugEntry(name);

/// <summary>Does something when it is pressed.</summary>
public sealed partial class ActionEntry(string name, Action press) : DebugEntry(name)
{
    /// <summary>Finds the keys that do the same.</summary>
    public Func<string> FindKeys { get; set; } = static () => "";

    /// <summary>The keys that do the same just now, or else what there is to say about it.</summary>
    public string Hint => IsHeard && FindKeys() is { Length: > 0 } keys ? keys : Description;

    /// <summary>What fails is logged, as some entries do on purpose.</summary>
    [Handler]
    public void Press()
    {
        if (FindListener())
            Guard.Run(press);
    }
}
