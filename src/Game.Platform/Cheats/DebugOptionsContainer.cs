namespace Game.Platform.Cheats;

/// <summary>A group of entries that code adds while the program runs, rather than by declaring members.</summary>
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

    /// <summary>Removes an entry. Does nothing if it is not in the group.</summary>
    public void Remove(DebugEntry entry) => _entries.Remove(entry);

    /// <summary>Called each time before the console lists the options.</summary>
    protected internal virtual void OnShow()
    {
    }
}
