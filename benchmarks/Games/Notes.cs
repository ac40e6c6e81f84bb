using System.Text.Json;

namespace Benchmarks.Games;

/// <summary>What a player writes down, on paper that outlives his program: what he has, what he is about to pay for, and what he was given.</summary>
internal sealed class Notes(string file, ICrashGame game)
{
    /// <summary>The player is about to pay.</summary>
    public event Action? Tried;

    private Dictionary<string, long>? _known;
    private string? _deed;

    /// <summary>Deeds whose end nobody saw: those that happened, and those that did not.</summary>
    public int Happened { get; private set; }

    /// <inheritdoc cref="Happened"/>
    public int Undone { get; private set; }

    /// <summary>Before something is paid for.</summary>
    public void Try(string deed)
    {
        _deed = deed;
        Write();
        Tried?.Invoke();
    }

    /// <summary>The player has seen what he got for his last deed.</summary>
    /// <param name="changes">By what it has changed what he had.</param>
    public void Finish(params ReadOnlySpan<(string Thing, long Amount)> changes)
    {
        foreach (var (thing, amount) in changes)
            _known![thing] = _known.GetValueOrDefault(thing) + amount;

        _deed = null;
        Write();
    }

    /// <summary>Compares the notes with what there is.</summary>
    /// <exception cref="InvalidOperationException">Something is lost, or there twice.</exception>
    public void Check(Dictionary<string, long> found)
    {
        if (File.Exists(file) && JsonSerializer.Deserialize<Page>(File.ReadAllText(file)) is { } page)
            (_known, _deed) = (page.Known, page.Deed);

        if (_known is { } known)
        {
            var isSame = Describe(known) == Describe(found);
            if (!isSame && (_deed == null || !game.CanLead(_deed, known, found)))
                throw new InvalidOperationException($"The player had {Describe(known)}, {(_deed == null ? "did nothing" : $"did \"{_deed}\"")}, and has {Describe(found)}.");

            if (_deed != null)
                (Happened, Undone) = isSame ? (Happened, Undone + 1) : (Happened + 1, Undone);
        }

        (_known, _deed) = (found, null);
        Write();
    }

    /// <summary>Begins to count anew.</summary>
    public void Forget() => (Happened, Undone) = (0, 0);

    private static string Describe(Dictionary<string, long> things) => string.Join(", ", things.Where(static thing => thing.Value != 0).OrderBy(static thing => thing.Key, StringComparer.Ordinal).Select(static thing => $"{thing.Value} {thing.Key}"));

    /// <summary>A page is there whole or not at all.</summary>
    private void Write()
    {
        File.WriteAllText(file + ".new", JsonSerializer.Serialize(new Page(_known!, _deed)));
        File.Move(file + ".new", file, overwrite: true);
    }

    private sealed record Page(Dictionary<string, long> Known, string? Deed);
}
