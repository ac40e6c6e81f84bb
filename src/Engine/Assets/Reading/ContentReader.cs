using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Builds the objects of one content file, and collects all problems of the file.</summary>
public sealed partial class ContentReader
{
    [Dependency] private partial LayerNames LayerNames { get; }

    private readonly List<(int Line, Action Run)> _late = [];
    private readonly Dictionary<string, object> _byId = new(StringComparer.Ordinal);

    internal ContentReader(Bundle bundle, string file)
    {
        Bundle = bundle;
        File = file;
    }

    public Bundle Bundle { get; }
    public string File { get; }
    public List<ContentProblem> Problems { get; } = [];

    /// <summary>
    /// Whether a template that the file builds on may be missing or broken. What the file seems to lack from then on may belong to that template.
    /// </summary>
    internal bool LacksTemplate { get; set; }

    /// <summary>The asset that is being read.</summary>
    public string AssetName => Entry?.Name ?? "";

    /// <summary>The bytes of the whole file.</summary>
    public byte[] Content { get; internal set; } = [];

    public void Report(ContentException exception) => Report(exception.Line, exception.Message);

    public void Report(int line, string text) => Problems.Add(new ContentProblem(File, line, text) { IsConsequence = LacksTemplate });

    /// <summary>Reports a problem at the line that holds a word.</summary>
    internal void ReportWord(string word, string text) => Problems.Add(ContentProblem.At(File, Content, word, text) ?? new ContentProblem(File, 1, text));

    /// <summary>Reports a problem that only follows from a problem elsewhere.</summary>
    public void ReportConsequence(int line, string text) => Problems.Add(new ContentProblem(File, line, text) { IsConsequence = true });

    /// <summary>Lets other elements of the file refer to an object as "#id".</summary>
    public void Identify(ContentElement element, object target)
    {
        if (element.TakeAttribute("id") is not { } id)
            return;

        if (!_byId.TryAdd(id.Value, target))
            Report(id.Line, $"The id \"{id.Value}\" is given twice.");
    }

    /// <summary>Runs an action once everything in the file exists.</summary>
    public void Later(int line, Action action) => _late.Add((line, action));

    /// <summary>Reads an attribute and passes the value on as soon as it is known; a reference may be resolved later.</summary>
    public void Read<T>(ContentElement element, string attribute, Action<T?> assign)
    {
        if (element.TakeAttribute(attribute) is { } found)
            ReadText(typeof(T), found.Value, found.Line, attribute, value => assign((T?)value));
    }

    /// <summary>Reads an attribute as a value of a type, or gives the fallback when it is absent or wrong.</summary>
    [return: NotNullIfNotNull(nameof(fallback))]
    public T? Read<T>(ContentElement element, string attribute, T? fallback = default)
    {
        if (element.TakeAttribute(attribute) is not { } found)
            return fallback;

        var result = fallback;
        ReadText(typeof(T), found.Value, found.Line, attribute, value => result = (T?)value);
        return result;
    }

    /// <summary>
    /// Prepares an object that is only needed for pictures or sound: a client makes it on another thread, a server never makes it.
    /// </summary>
    public static Lazy<T> MakeToSee<T>(Func<T> make)
    {
        if (Runtime.Current.Options.Headless)
            return new Lazy<T>(make);

        var ahead = Runtime.Current.Get<AssetDatabase>().MakeAhead(make);
        return new Lazy<T>(() => ahead.GetAwaiter().GetResult());
    }

    /// <summary>Finishes the reading of an asset: resolves "#id" references and reports everything that was not read.</summary>
    internal void Finish(ContentElement root)
    {
        for (var i = 0; i < _late.Count; i++)
            _late[i].Run();

        _late.Clear();
        _byId.Clear();

        // After a problem in another file, much of this file is still unread, and reports about that would mislead.
        if (!LacksTemplate && !Problems.Exists(static problem => problem.IsConsequence))
            ReportRest(root, Problems.Select(static problem => problem.Line).ToHashSet());
    }

    /// <param name="broken">Lines that already have a problem; unread attributes there are not reported again.</param>
    private void ReportRest(ContentElement element, HashSet<int> broken)
    {
        foreach (var attribute in element.Attributes)
        {
            if (!attribute.IsTaken && !broken.Contains(attribute.Line))
                Report(attribute.Line, $"<{element.Name}> has no attribute \"{attribute.Name}\".");
        }

        foreach (var child in element.Children)
        {
            if (child.IsTaken)
                ReportRest(child, broken);
            else
                Report(child.Line, $"Unknown element <{child.Name}> in <{element.Name}>.");
        }
    }
}
