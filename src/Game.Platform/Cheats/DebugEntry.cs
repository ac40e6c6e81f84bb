using System.Text.RegularExpressions;

namespace Game.Platform.Cheats;

/// <summary>
/// A line of the debug console. While it is visible, it polls its value, so that the code that changes the value need not report it.
/// </summary>
/// <param name="name">The name in code.</param>
public abstract partial class DebugEntry(string name)
{
    public const string DefaultCategory = "Default";

    private readonly Changes _changes = new();
    private bool _wasHeard;

    public string Name => name;

    /// <summary>The name in the console.</summary>
    public string Label { get; set; } = WordEnd.Replace(name, " ");

    public string Category { get; set; } = DefaultCategory;

    /// <summary>Entries with lower numbers come first in their category.</summary>
    public int Sort { get; set; }

    public string Description { get; set; } = "";

    /// <summary>Returns whether the entry has an effect now; always true, unless set.</summary>
    public Func<bool> FindListener { get; set; } = static () => true;

    /// <summary>Whether the entry has an effect now. Otherwise it is grey.</summary>
    public bool IsHeard
    {
        get
        {
            _changes.Read();
            return _wasHeard = FindListener();
        }
    }

    /// <summary>Whether the entry is selected with the keyboard.</summary>
    [Bind] public partial bool IsChosen { get; set; }

    /// <summary>Checks whether something visible has changed.</summary>
    public virtual void Refresh()
    {
        if (_wasHeard != FindListener())
            _changes.Raise();
    }

    [GeneratedRegex("(?<=[a-z])(?=[A-Z0-9])|(?<=[A-Z0-9])(?=[A-Z][a-z])")]
    private static partial Regex WordEnd { get; }
}

/// <summary>The heading above the entries of a category.</summary>
public sealed class HeadingEntry(string name) : DebugEntry(name);

/// <summary>An entry that runs an action when it is pressed.</summary>
public sealed partial class ActionEntry(string name, Action press) : DebugEntry(name)
{
    /// <summary>Returns the keys with the same effect.</summary>
    public Func<string> FindKeys { get; set; } = static () => "";

    /// <summary>The keys with the same effect, or else the description.</summary>
    public string Hint => IsHeard && FindKeys() is { Length: > 0 } keys ? keys : Description;

    /// <summary>Runs the action. Exceptions are logged, since some entries throw them on purpose.</summary>
    [Handler]
    public void Press()
    {
        if (FindListener())
            Guard.Run(press);
    }
}
