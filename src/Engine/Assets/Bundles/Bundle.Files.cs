namespace Engine;

public sealed partial class Bundle
{
    /// <summary>Reads every file and compares its checksum, to verify a downloaded bundle. Callable from any thread.</summary>
    public bool IsWhole()
    {
        try
        {
            foreach (var path in _files.Paths)
                _files.Read(path);

            return true;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            return false;
        }
    }

    /// <summary>The paths of all files, including those that hold no assets.</summary>
    public IReadOnlyCollection<string> Files => _files.Paths;

    /// <summary>The raw bytes of a file; null when there is no file at this path. Callable from any thread.</summary>
    public byte[]? ReadFile(string path) => _files.Has(path) ? _files.Read(path) : null;

    /// <summary>The names of the subfolders of a folder, which is given without a slash at its end.</summary>
    public string[] FoldersIn(string folder) =>
        [.. _files.Paths.Where(path => path.StartsWith(folder + "/", StringComparison.Ordinal)).Select(path => path[(folder.Length + 1)..].Split('/')).Where(static parts => parts.Length > 1).Select(static parts => parts[0]).Distinct()];

    /// <summary>The path of the file that an asset comes from; null when there is no such asset.</summary>
    /// <param name="ending">Chooses between assets of the same name by the end of their paths.</param>
    public string? FindPath(string name, string ending = "") => Array.Find(Find(name), entry => entry.Path.EndsWith(ending, StringComparison.Ordinal))?.Path;

    /// <summary>A problem at the line of an asset's file that holds a word; null when the file or the word is missing.</summary>
    public ContentProblem? Blame(string name, string word, string text) =>
        FindPath(name) is { } path ? ContentProblem.At(path, _files.Read(path), word, text) : null;

    /// <summary>
    /// The names by which to load each asset of a folder, such as "weapons/bow", or of a set file, given without its extension.
    /// </summary>
    public IEnumerable<string> NamesIn(string place) =>
        _entries.Index.All.Where(asset => asset.Path.StartsWith(place + "/", StringComparison.Ordinal) || asset.Path == place + BundleIndex.SetEnding)
            .OrderBy(static asset => asset.Path, StringComparer.Ordinal)
            .Select(static asset => asset.IsOneOfSeveral ? asset.Name : Path.ChangeExtension(asset.Path, null));

    /// <summary>Reads and parses the file of an asset. Callable from any thread.</summary>
    internal ParsedFile Parse(string path) => ParsedFiles.Get(Location, path, _files.Stamp(path), ParseNow);

    private ParsedFile ParseNow(string path)
    {
        var problems = new List<ContentProblem>();
        try
        {
            var content = _files.Read(path);
            var root = path.EndsWith(".xml", StringComparison.Ordinal) ? ContentParser.Parse(path, new MemoryStream(content), problems) : null;
            return new ParsedFile(content, root, problems);
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            problems.Add(new ContentProblem(path, 1, exception.Message));
            return new ParsedFile([], null, problems);
        }
    }

    /// <summary>Reads the list of files again, and keeps the loaded assets of unchanged files.</summary>
    internal void RefreshIndex()
    {
        // On some file systems, such as exFAT, a folder keeps its time when files come and go.
        FolderListing.Forget(Location);
        _entries = new AssetEntries(this, ReadIndex()).Keep(_entries);
    }

    private BundleIndex ReadIndex()
    {
        var index = BundleIndex.Read(Location, _files, Parse);
        foreach (var problem in index.Problems)
            Log.Error(problem.ToString());

        return index;
    }

    /// <summary>Parses the files of assets and of everything they refer to, unless they are already loaded.</summary>
    /// <param name="parsed">Receives the entries whose files were parsed.</param>
    /// <returns>The templates that others build on, in an order in which each comes after those that it needs itself.</returns>
    private static List<AssetEntry> Prepare(AssetEntry[] entries, List<AssetEntry> parsed, IProgress<float>? progress, CancellationToken cancellation)
    {
        var templates = new List<AssetEntry>();
        var waiting = new Queue<AssetEntry>(entries);
        for (var done = 0; waiting.TryDequeue(out var entry); done++)
        {
            cancellation.ThrowIfCancellationRequested();
            progress?.Report(done / (done + 1f + waiting.Count));
            if (entry.Prepared != null || entry.Asset.Exists() || entry.Problems.Count > 0)
                continue;

            var file = entry.Bundle.Parse(entry.Path);
            entry.Prepared = file;
            parsed.Add(entry);
            var element = entry.IsOneOfSeveral ? file.Root?.Children.FirstOrDefault(child => child.Peek("name") == entry.Name) : file.Root;
            if (element == null)
                continue;

            FollowReferences(element, entry.Bundle, waiting);
            if (element.Name == ContentReader.TemplateElement && !entries.Contains(entry))
                templates.Add(entry);
        }

        templates.Reverse();
        return templates;
    }

    /// <summary>Loads large templates one by one and lets frames render in between; a headless program has no frames to keep smooth.</summary>
    private static async Task LoadInPieces(List<AssetEntry> templates, CancellationToken cancellation)
    {
        if (Runtime.Current.Options.Headless)
            return;

        foreach (var template in templates)
        {
            template.Bundle.Assets.Load(template);
            await GameTask.Breathe(cancellation);
        }
    }

    private static void FollowReferences(ContentElement element, Bundle bundle, Queue<AssetEntry> into)
    {
        foreach (var attribute in element.Attributes)
        {
            if (!attribute.Value.StartsWith('@'))
                continue;

            foreach (var part in attribute.Value.Split(',', StringSplitOptions.TrimEntries))
            {
                foreach (var entry in bundle.Find(part.TrimStart('@')))
                    into.Enqueue(entry);
            }
        }

        foreach (var child in element.Children)
        {
            // An element with the name of a widget uses the template of that name.
            foreach (var entry in child.NamesType && ContentTypes.Find(child.Name).Count > 0 ? bundle.Find(child.Name) : [])
                into.Enqueue(entry);

            FollowReferences(child, bundle, into);
        }
    }
}
