using Backend.Hosting;
using Game.Account.Configuration;

namespace Backend.Web;

/// <summary>Reads the JSON files among the <see cref="EditedFiles"/> when they change, and reports each mistake in them once, and when the last one is mended.</summary>
internal sealed class EditedPlans(World world)
{
    private const int SecondsBetweenLooks = 5;

    private readonly IReadOnlyDictionary<string, EditedFormat> _formats = EditedFormats.All(world.Options.Names);
    private readonly MistakeLog _mistakes = new(mistake => world.Options.Report(mistake, null), world.Options.Note);
    private readonly Dictionary<string, Plan> _plans = [];
    private readonly HashSet<string> _strangers = [];
    private IReadOnlyCollection<string> _popups = [];

    /// <summary>Rises when a file or the list of popups changes, since mistakes in one file can be about another: a rule may have been written before its popup.</summary>
    private int _version;

    private long _lookedAt;

    /// <summary>The last valid version of a file; null if the file does not exist. The same object
    /// until a new valid version is there. Without content if no version was ever valid.</summary>
    /// <param name="review">Finds further mistakes in a readable file, which stays in use all the same.</param>
    public EditedJson? Read(string name, Func<EditedJson, IEnumerable<string>>? review = null)
    {
        if (world.Options.Files?.FindText(name) is not { } text)
            return null;

        LookForPopups();
        var known = _plans.GetValueOrDefault(name);
        var isNew = known?.Text != text;
        if (!isNew && known!.Version == _version)
            return known.InUse;

        var json = new EditedJson(name, text, _formats[name]);
        _mistakes.Compare(name, [.. json.Mistakes, .. json.Content == null ? [] : review?.Invoke(json) ?? []], isNew);
        var inUse = json.Content == null && known != null ? known.InUse : json;
        _plans[name] = new Plan(text, isNew && known != null ? ++_version : _version, inUse);
        return inUse;
    }

    /// <summary>Reports files that nothing reads because their name or folder is mistyped, or an
    /// editor has added ".txt". Other endings are ignored, as they are often backups.</summary>
    public void LookForMistypedNames()
    {
        if (world.Options.Files is not { } files)
            return;

        foreach (var name in _formats.Keys.Select(Path.GetDirectoryName).Distinct().SelectMany(folder => files.FindFiles(folder!)).Where(name => Path.GetExtension(name) is ".json" or ".txt" && !_formats.ContainsKey(name)))
        {
            var meant = _formats.Keys.FirstOrDefault(known => Path.GetFileName(name).StartsWith(Path.GetFileName(known), StringComparison.OrdinalIgnoreCase));
            var hint = meant == null ? EditedMistake.Hint(name, _formats.Keys) : $"; did you mean \"{meant}\"?";
            if (hint.EndsWith('?') && _strangers.Add(name))
                world.Options.Report($"{name}: nothing reads this file{hint}", null);
        }
    }

    /// <summary>Reads the list of popups at intervals.</summary>
    private void LookForPopups()
    {
        if (world.Options.Names is not { } names || Math.Abs(world.ReadTime() - _lookedAt) < SecondsBetweenLooks)
            return;

        _lookedAt = world.ReadTime();
        if (names.Popups is var popups && !popups.SequenceEqual(_popups))
            (_popups, _version) = (popups, _version + 1);
    }

    /// <param name="Version">The version of all files when this one was checked.</param>
    /// <param name="InUse">The text if it is valid, else the last valid one.</param>
    private sealed record Plan(string Text, int Version, EditedJson InUse);
}
