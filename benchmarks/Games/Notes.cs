using System.Text.Json;

namespace Benchmarks.Games;

/// <summary>
/// A player's notes in a file that survives a crash of the program: what the account contains, the next payment, and its result.
/// </summary>
internal sealed class Notes(string file, ICrashGame game)
{
    /// <summary>Raised before the player pays.</summary>
    public event Action? Tried;

    private Dictionary<string, long>? _known;
    private string? _deed;

    /// <summary>
    /// The number of actions whose result the player did not see, but that took effect; <see cref="Undone"/> counts those that did not.
    /// </summary>
    public int Happened { get; private set; }

    /// <inheritdoc cref="Happened"/>
    public int Undone { get; private set; }

    /// <summary>Must be called before a payment.</summary>
    public void Try(string deed)
    {
        _deed = deed;
        Write();
        Tried?.Invoke();
    }

    /// <summary>Must be called when the player has seen the result of the last payment.</summary>
    /// <param name="changes">The changes of the account.</param>
    public void Finish(params ReadOnlySpan<(string Thing, long Amount)> changes)
    {
        foreach (var (thing, amount) in changes)
            _known![thing] = _known.GetValueOrDefault(thing) + amount;

        _deed = null;
        Write();
    }

    /// <summary>Compares the notes with the account.</summary>
    /// <exception cref="InvalidOperationException">Something was lost or received twice.</exception>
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

    /// <summary>Resets both counters.</summary>
    public void Forget() => (Happened, Undone) = (0, 0);

    private static string Describe(Dictionary<string, long> things) => string.Join(", ", things.Where(static thing => thing.Value != 0).OrderBy(static thing => thing.Key, StringComparer.Ordinal).Select(static thing => $"{thing.Value} {thing.Key}"));

    /// <summary>Writes the notes atomically.</summary>
    private void Write()
    {
        File.WriteAllText(file + ".new", JsonSerializer.Serialize(new Page(_known!, _deed)));
        File.Move(file + ".new", file, overwrite: true);
    }

    private sealed record Page(Dictionary<string, long> Known, string? Deed);
}
