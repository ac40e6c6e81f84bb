/*
 * Loads assets on demand together with what they refer to, and turns failures into problems of
 * their entries. Load makes one asset; reading its references comes back through Resolve into
 * Load, so loads nest. Finished entries and postponed assignments collect in shared lists until
 * the outermost load ends. FinishAll then runs the assignments first and announces the assets
 * afterwards, so that an asset's own code sees its references set.
 */
namespace Engine;

public sealed partial class AssetDatabase
{
    /// <summary>
    /// Holds failed loads too, because their problems are logged only in FinishAll.
    /// </summary>
    private readonly List<(AssetEntry Entry, ContentReader Reader)> _finished = [];
    private readonly List<Action> _late = [];
    private readonly Dictionary<Type, bool> _presentation = [];
    /// <summary>
    /// The number of loads now nested in each other; 0 means that no asset is half read and
    /// FinishAll may run.
    /// </summary>
    private int _depth;

    /// <summary>Gives an asset, and loads it with everything it refers to if necessary; null when its content is wrong.</summary>
    internal EngineObject? Load(AssetEntry entry)
    {
        if (entry.Asset.Exists())
            return entry.Asset;

        // An entry already being loaded gives null here, which ends the recursion when assets
        // refer to each other in a circle. A failed entry is not tried again while its problems
        // remain.
        if (entry.Problems.Count > 0 || entry.IsLoading)
            return null;

        using var measured = _runtime.Profiler.Measure("Load", entry.Path);
        _depth++;
        var reader = new ContentReader(entry.Bundle, entry.Path) { Entry = entry, LacksTemplate = HasWrongLayers || _bundles.Exists(static bundle => bundle.HasUnreadSets) };
        entry.IsLoading = true;
        entry.Unread.Clear();
        try
        {
            entry.Asset = Make(entry, reader);
        }
        catch (ContentException exception)
        {
            reader.Report(exception);
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            reader.Report(1, $"{exception.GetType().Name}: {exception.Message}");
        }
        finally
        {
            entry.IsLoading = false;
            _depth--;
        }

        // Problems refuse the asset even if an object was made, so a partly read asset is not
        // handed out.
        if (reader.Problems.Count > 0)
            Refuse(entry, reader);

        _finished.Add((entry, reader));
        if (_depth == 0)
            FinishAll();

        // Read from the entry again, since FinishAll may have refused the asset after it was made.
        return entry.Asset;
    }

    /// <summary>
    /// Whether references are loaded when they are first used. Match servers load everything at start, because a tick has no time for it.
    /// </summary>
    internal bool LoadsLate => !_runtime.Options.SkipsPresentation;

    private bool HasWrongLayers => _runtime.Find<LayerNames>() is { Mistakes.Count: > 0 };

    /// <summary>
    /// Finds the asset that "@Name" refers to; if two assets refer to each other, the value is assigned after both are loaded.
    /// </summary>
    internal void Resolve(ContentReader reader, string name, Type type, int line, Action<object?> assign)
    {
        // The reference stays unassigned without a report.
        if (_runtime.Options.SkipsPresentation && IsPresentation(type))
            return;

        var entries = Candidates(reader.Bundle, name);
        foreach (var entry in entries)
        {
            // Noted before the load, so that a user is known even if this asset is broken; a
            // reload uses the set to find files to read again.
            if (reader.Entry is { } user)
                entry.Users.Add(user);

            var asset = Load(entry);
            if (asset.Exists() && ContentReader.Convert(asset, type) is { } fitting)
            {
                (fitting as ILargeAsset)?.Prepare();
                assign(fitting);
                return;
            }

            // The asset exists but did not convert while it is still being read, so the conversion
            // is repeated in FinishAll, when it is complete.
            if (asset.Exists() && entry.IsLoading)
            {
                _late.Add(() => reader.Assign(asset, type, "@" + name, line, assign));
                return;
            }
        }

        // Without an entry of that name, the bundle may still know it as a part. Failing that, the
        // text before the last slash is tried: for "Car/Wheel" a broken "Car" is blamed, as a mere
        // consequence, which FinishAll does not log.
        if (entries.Count == 0 && reader.Bundle.Load(name, type) is { } part)
            assign(part);
        else if ((entries.Count > 0 ? entries : Candidates(reader.Bundle, name[..Math.Max(name.LastIndexOf('/'), 0)])) is { Count: > 0 } whole && whole.All(static entry => entry.Problems.Count > 0))
            reader.ReportConsequence(line, $"The asset \"{whole[0].Name}\" is broken.");
        else if (entries.Count == 0)
            reader.Report(line, $"There is no asset \"{name}\"{Spelling.Hint(name, _bundles.SelectMany(static bundle => bundle.AssetNames))}");
        else
            reader.Report(line, $"The asset \"{name}\" is no {type.Name}.");
    }

    private bool IsPresentation(Type type)
    {
        // The answer is kept per type; the attribute counts only on the type itself, not on a base
        // type.
        if (!_presentation.TryGetValue(type, out var isPresentation))
            _presentation.Add(type, isPresentation = type.IsDefined(typeof(PresentationAttribute), inherit: false));

        return isPresentation;
    }

    /// <summary>The complete template or asset that another one builds on.</summary>
    internal T? FindFinished<T>(ContentReader reader, ContentAttribute reference)
        where T : EngineObject
    {
        var name = reference.Value.TrimStart('@');
        // Checked before Resolve, which would accept an asset that is only half read; a template
        // must be complete when another builds on it.
        if (Candidates(reader.Bundle, name).Any(static entry => entry.IsLoading))
        {
            reader.Report(reference.Line, $"The template \"{name}\" uses itself.");
            return null;
        }

        T? found = null;
        Resolve(reader, name, typeof(T), reference.Line, value => found = (T?)value);
        reader.LacksTemplate |= !found.Exists();
        return found;
    }

    /// <summary>True if "@Name" would find something from inside a bundle.</summary>
    internal bool Has(Bundle first, string name) => Candidates(first, name).Count > 0;

    private IReadOnlyList<AssetEntry> Candidates(Bundle first, string name)
    {
        // The asking bundle comes first, then the others in the order of opening. The first bundle
        // with a match supplies all candidates; matches are not merged across bundles.
        if (first.Find(name) is { Length: > 0 } own)
            return own;

        foreach (var bundle in _bundles)
        {
            if (bundle.Find(name) is { Length: > 0 } found)
                return found;
        }

        return [];
    }

    private static EngineObject? Make(AssetEntry entry, ContentReader reader)
    {
        // Content parsed ahead is used once and then dropped, so a later load parses the file
        // again.
        var parsed = entry.Prepared ?? entry.Bundle.Parse(entry.Path);
        entry.Prepared = null;
        reader.Content = parsed.Content;
        reader.Problems.AddRange(parsed.Problems);
        if (parsed.Problems.Count > 0)
            return null;

        // A file without a root element goes to the loader for its extension.
        var asset = parsed.Root == null
            ? ContentLoaders.Find<IFileLoader>(Path.GetExtension(entry.Path))!.Load(parsed.Content, reader)
            : reader.ReadAsset(entry, parsed.Root);
        if (asset.Exists())
            asset.Name = entry.Name;

        return asset;
    }

    /// <summary>Assigns references between assets, then tells every loaded asset that its fields are set.</summary>
    private void FinishAll()
    {
        // The count is read anew in each round, so assignments added meanwhile run too.
        for (var i = 0; i < _late.Count; i++)
            _late[i]();

        _late.Clear();
        // The list is copied and emptied first, because an asset's OnLoad may load others, and
        // that load adds to the list and calls FinishAll itself.
        var finished = _finished.ToArray();
        _finished.Clear();
        foreach (var (entry, reader) in finished)
        {
            try
            {
                // A postponed assignment may have reported a problem after the load ended, so the
                // check is needed again here.
                if (reader.Problems.Count == 0)
                    Announce(entry.Asset);
            }
            catch (Exception exception) when (exception is not OutOfMemoryException)
            {
                // An exception of the asset becomes an error of its file, in the line that holds the word which the message quotes.
                reader.ReportWord(exception.Message.Split('"').ElementAtOrDefault(1) ?? "", exception.Message);
            }

            if (reader.Problems.Count == 0)
                continue;

            Refuse(entry, reader);
            foreach (var problem in reader.Problems.Where(static problem => !problem.IsConsequence))
                Log.Error(problem.ToString());
        }
    }

    /// <summary>
    /// With no asset and a filled problem list, Load returns null at once until a reload empties
    /// the list.
    /// </summary>
    private static void Refuse(AssetEntry entry, ContentReader reader)
    {
        entry.Asset = null;
        entry.Problems = reader.Problems;
    }

    /// <summary>
    /// An exception from OnLoad reaches FinishAll and refuses the asset, while components of a
    /// template are validated one by one under Guard. Other kinds of assets get no call.
    /// </summary>
    private static void Announce(EngineObject? asset)
    {
        if (asset is DataAsset data)
            data.OnLoad();
        else if (asset is SceneObject template)
        {
            foreach (var component in template.GetComponentsInChildren<Component>(includeInactive: true))
                Guard.Run(component.OnValidate);
        }
    }
}
