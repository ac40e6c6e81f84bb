namespace Game.Platform.Cheats;

/// <summary>Options that code fills in while the program runs, in place of members that the compiler knows.</summary>
public class DebugOptionsContainer
{
    private readonly ObservableList<DebugEntry> _entries = [];

    public DebugOptionsContainer()
    {
    }

    internal DebugOptionsContainer(IEnumerable<DebugEntry> entries) => _entries.Replace(entries);

    public IReadOnlyList<DebugEntry> Entries => _entries;

    public void Add(DebugEntry entry)
    {
        if (!_entries.Contains(entry))
            _entries.Add(entry);
    }

    /// <summary>Does nothing with what is not there.</summary>
    public void Remove(DebugEntry entry) => _entries.Remove(entry);

    /// <summary>Called each time before the console lists the options.</summary>
    protected internal virtual void OnShow()
    {
    }
}
